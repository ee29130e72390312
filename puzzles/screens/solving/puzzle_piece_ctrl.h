#pragma once

#include "board/items/piece_ctrl.h"
#include "engine/scene/component_types.h"

namespace braxel {

// A piece of a puzzle. It leans when the boards slide, and white's lose their colour when a try has failed.
class PuzzlePieceCtrl : public PieceCtrl {
public:
    void PlaySlideAnimation(int animationId, float delay);

    // Called by these animations.
    void PlayWobbleAudioClip();
    void PlayPopAudioClip();
    static void Describe(engine::Members<PuzzlePieceCtrl>& members);

    void OnActive(IGame& game) override;

protected:
    void RefreshGameOver() override;
};

}  // namespace braxel
