#pragma once

#include "framework/scenes/scene.h"

namespace braxel {

// The scene of games on the server. It can be entered again directly, with another game or the same one.
class SceneGame : public Scene {
public:
    void Entry(const SceneParam& param) override;
    void OnLoaded() override;
    void Exit() override;
};

}  // namespace braxel
