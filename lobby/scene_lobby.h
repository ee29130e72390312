#pragma once

#include <memory>
#include <vector>

#include "engine/audio/sound_clip.h"
#include "engine/core/event.h"
#include "framework/scenes/scene.h"

namespace braxel {

// The scene between games. It consists of panels; one that a board screen has only hidden comes back as it
// was.
class SceneLobby : public Scene {
public:
    SceneLobby();
    void Entry(const SceneParam& param) override;
    void Exit() override;

private:
    engine::Connections connections_;
    // Read once, beside the start: it takes longer than a frame, and players come and go with each game.
    std::vector<std::shared_ptr<const engine::SoundClip>> music_;
};

}  // namespace braxel
