#include "client/template_reader.h"

#include <chrono>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "ui/panels/loading_panel.h"

namespace braxel {
namespace {

class TemplateReader : public engine::Tracked {
public:
    TemplateReader() {
        const std::filesystem::path& root = engine::Resources::Get().Root();
        for (const char* folder : {"Scenes", "ModelPrefabs", "UIPrefab"}) {
            for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder)) {
                if (file.path().extension() != ".xml") continue;
                waiting_.push_back(file.path().lexically_relative(root).replace_extension().string());
            }
        }
        LoadingPanel::onPlayingOut.Add(this, &TemplateReader::ReadSome);
    }

private:
    void ReadSome() {
        using Clock = std::chrono::steady_clock;
        constexpr std::chrono::milliseconds kShareOfFrame(5);
        for (const auto end = Clock::now() + kShareOfFrame; !waiting_.empty() && Clock::now() < end;) {
            kept_.push_back(engine::Resources::Get().Load<engine::Template>(waiting_.back()));
            waiting_.pop_back();
        }
    }

    std::vector<std::string> waiting_;
    std::vector<std::shared_ptr<const engine::Template>> kept_;
};

}  // namespace

void ReadTemplatesEarly() {
    static const auto* reader = new TemplateReader;  // never ends: the engine would be gone before it
    static_cast<void>(reader);
}

}  // namespace braxel
