#pragma once

#include <functional>

#include "board/hands/hand_ctrl.h"
#include "framework/singleton.h"

namespace braxel {

// The two hands beside a board. Each piece is moved by the hand of its colour; players can switch both off,
// except for their own drags and for the end of a game.
class HandMgr : public VuvuSingleton<HandMgr> {
public:
    // Uses "/SelfHand" and "/OpponentHand" of the current scene.
    void Init(IGame& game);

    void WaitPiece(MovablePiece& piece);
    void DoPickMove(MovablePiece& piece);
    void CompletePickMove(MovablePiece& piece);
    void CompleteCaptureMove(MovablePiece& piece);
    void PickUpPiece(MovablePiece& piece);
    void DropPiece(MovablePiece& piece);
    void HidePiece(MovablePiece& king, std::function<void()> onEnd, float waitLimitTime);

    engine::Ref<HandCtrl> GetHand(int color) const;

protected:
    VuvuSingetonLifeType GetSingletonLifeType() const override { return VuvuSingetonLifeType::InBattle; }

private:
    engine::Ref<HandCtrl> ShownHand(const MovablePiece& piece) const;

    engine::Ref<HandCtrl> SelfHand, OtherHand;
    engine::Ref<IGame> m_Game;
    bool m_ShowHand = false, m_ShowOpponentHand = true;
};

}  // namespace braxel
