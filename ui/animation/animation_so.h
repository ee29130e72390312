#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/data/resources.h"

namespace braxel {

// A choreography for several parts of a screen, from the folder "Animations":
//
//     {"name": "Match_Player_Result", "duration": 1.5,
//      "elements": [["MatchPlayerPanel", "SelfHand", "Out", 0.2], …]}
//
// Each line contains a category, an element, the name of the element's animation, and its delay in seconds.
struct AnimationSO {
    struct AnimationElement {
        std::string CategoryName, ElementName, AnimationName;
        float delay;
    };

    explicit AnimationSO(const engine::Json& json);

    std::string animationName;
    float animationDuration;  // seconds until onAnimationFinished is called
    std::vector<AnimationElement> animationElements;
};

}  // namespace braxel

template <>
struct engine::AssetReader<braxel::AnimationSO> {
    static std::vector<std::string> Extensions() { return {".json"}; }
    static std::shared_ptr<const braxel::AnimationSO> Read(const std::string& path,
                                                           const std::filesystem::path& file);
};
