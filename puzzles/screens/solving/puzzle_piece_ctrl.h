#pragma once

#include "board/items/piece_ctrl.h"
#include "engine/scene/component_types.h"

namespace braxel {

// A piece of a puzzle. It tilts when the boards move. White's pieces lose their colour after a failed
// attempt.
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
