#pragma once

#include "chess/game/movable_piece.h"
#include "engine/anim/animator.h"

namespace braxel {

// A piece of games and lessons, in the set of its owner or whichever the player likes to see.
class PieceCtrl : public MovablePiece {
public:
    void OnActive(IGame& game) override;

    void SetOnDrag() override;
    void SetOnEndDrag() override;
    void StopDrag() override;

    // Moved while the opponent thinks: half transparent until the move is played or dropped.
    void SetToPreMove();
    void ConfirmPremove();
    void RevertPreMove();  // back on the square that it has by now

    engine::Ref<engine::Animator> pieceAnimator = BindOptional("pieceAnimator");

protected:
    void RefreshSprite() override;

private:
    void ShowFlatAgain();
    void BecomeSolid();

    engine::Ref<engine::SpriteRenderer> m_OriginPiece = Bind("m_OriginPiece");
    bool m_ShowSkin = true;
};

}  // namespace braxel
