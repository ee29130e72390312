#pragma once

#include "chess/game/game_play.h"
#include "framework/scenes/scene.h"

namespace braxel {

// One visit to the academy's scene: a lesson, or a practice.
class AcademyPlay : public GamePlay {
public:
    explicit AcademyPlay(AcademySceneParam param) : m_Param(std::move(param)) {}

    void OnSceneLoaded() override;

private:
    const AcademySceneParam m_Param;
};

}  // namespace braxel
