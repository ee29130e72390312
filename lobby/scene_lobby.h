#pragma once

#include <memory>
#include <vector>

#include "engine/core/event.h"
#include "engine/scene/template.h"
#include "framework/scenes/scene.h"

namespace braxel {

// The scene between games. It consists of panels; one that a board screen has only hidden comes back as it
// was.
class SceneLobby : public Scene {
public:
    void Entry(const SceneParam& param) override;
    void Exit() override;

private:
    engine::Connections connections_;
    // Read once, while the game loads: it takes longer than a frame, and players come back after each game.
    std::vector<std::shared_ptr<const engine::Template>> panels_;
};

}  // namespace braxel
