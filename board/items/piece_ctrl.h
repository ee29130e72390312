#pragma once

#include "chess/game/movable_piece.h"
#include "engine/anim/animator.h"

namespace braxel {

// A piece of games and lessons, drawn with its owner's set or the one that the player prefers.
class PieceCtrl : public MovablePiece {
public:
    void OnActive(IGame& game) override;

    void SetOnDrag() override;
    void SetOnEndDrag() override;
    void StopDrag() override;

    // Marks the piece of a premove: it is half transparent until the move is played or cancelled.
    void SetToPreMove();
    void ConfirmPremove();
    void RevertPreMove();  // returns it to its current square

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
