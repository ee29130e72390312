#pragma once

#include <array>
#include <memory>

#include "engine/core/event.h"
#include "framework/scenes/scene.h"
#include "framework/singleton.h"

namespace braxel {

// Switches between the five top-level screens. Any of them can follow any other, or itself.
class SceneMgr : public VuvuSingleton<SceneMgr> {
public:
    // Leaves the current scene and enters the new one.
    void EntryScene(ESceneType type, const SceneParam& param = {});
    ESceneType CurSceneType() const { return current_; }
    // The number of scenes entered so far. Code that waits for a reply can use it to check whether the player
    // is still in the same scene.
    int Visit() const { return visit_; }
    engine::Event<ESceneType> onLeaving;  // while the old scene still exists; the argument is the next one

    // Call before the first switch.
    void SetScene(ESceneType type, std::unique_ptr<Scene> scene);

private:
    void OnInit() override;
    void OnEngineSceneLoaded(const std::string& name);

    std::array<std::unique_ptr<Scene>, static_cast<std::size_t>(ESceneType::MAX)> scenes_;
    ESceneType current_ = ESceneType::NONE;
    int visit_ = 0;
    bool awaitsLoad_ = false;
};

}  // namespace braxel
