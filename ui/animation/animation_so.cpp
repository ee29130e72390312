#include "ui/animation/animation_so.h"

namespace braxel {

AnimationSO::AnimationSO(const engine::Json& json)
    : animationName(json.at("name")), animationDuration(json.at("duration")) {
    for (const engine::Json& line : json.at("elements")) {
        animationElements.push_back(
            {line.at(0), line.at(1), line.at(2), line.size() > 3 ? line[3].get<float>() : 0});
    }
}

}  // namespace braxel

std::shared_ptr<const braxel::AnimationSO> engine::AssetReader<braxel::AnimationSO>::Read(
    const std::string&, const std::filesystem::path& file) {
    return std::make_shared<braxel::AnimationSO>(ReadJson(file));
}
