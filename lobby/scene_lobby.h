#pragma once

#include "engine/core/event.h"
#include "framework/scenes/scene.h"

namespace braxel {

// The scene between games. It consists of panels. If a scene with a board has only hidden them, they reappear
// unchanged.
class SceneLobby : public Scene {
public:
    void Entry(const SceneParam& param) override;
    void Exit() override;

private:
    engine::Connections connections_;
};

}  // namespace braxel
