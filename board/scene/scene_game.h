#pragma once

#include "framework/scenes/scene.h"

namespace braxel {

// The scene of games on the server. It may follow itself, with another game or with the same one.
class SceneGame : public Scene {
public:
    void Entry(const SceneParam& param) override;
    void OnLoaded() override;
    void Exit() override;
};

}  // namespace braxel
