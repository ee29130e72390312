#pragma once

#include <functional>

#include "chess/game/movable_piece.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/routine.h"
#include "engine/ui/collider.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// The animated hand of one side. It hovers over the piece that is about to move, carries it, and rests beyond
// the edge of the screen. It is only decoration: taps go through it, and make it leave.
class HandCtrl : public engine::Component {
public:
    enum class Hand { Self, Opponent };
    friend void FromText(std::string_view text, Hand& side);
    enum class HandState { Idle, Draging, Waiting, ClickMove, HidePiece };

    void Init(IGame& game);

    void PickUpPiece(MovablePiece& piece);  // the player drags the piece
    void DropPiece(MovablePiece& piece);
    void WaitPiece(MovablePiece& piece);
    // Carries the piece above which it hovers.
    void DoPickMove(MovablePiece& piece);
    void CompletePickMove(MovablePiece& piece);
    void CompleteCaptureMove(MovablePiece& piece);
    // Takes the defeated king. `onEnd` is called when the hand has reached it, or when a tap has made the
    // hand leave.
    void HidePiece(MovablePiece& piece, std::function<void()> onEnd, float waitLimitTime);

    HandState State() const { return m_State; }

    void OnUpdate() override;

private:
    bool IsSelf() const { return m_HandType == Hand::Self; }
    bool IsBoardGame() const;
    engine::Vec3 OriginPosition() const { return IsSelf() ? m_OrginPosition : -m_OrginPosition; }
    float HoverHeight(const MovablePiece& piece) const;
    float ClockHeight() const;

    void RefreshHand(HandGestureType gesture);
    void StandAt(float x);
    void Hover(const MovablePiece& piece, float seconds);
    void GoHome();
    engine::Routine Reach(engine::Ref<MovablePiece> piece, float waitLimitTime);
    void EndReach();

    void Follow();
    void GoAwayIfTapped();

    engine::Ref<engine::SpriteRenderer> m_SpriteRenderer = Bind("m_SpriteRenderer");
    engine::Ref<engine::BoxCollider> m_BoxCollider = Bind("m_BoxCollider");
    Hand m_HandType = Value("side", Hand::Self);
    engine::Vec3 m_OrginPosition = Value("restsAt", engine::Vec3(0, -8.5f, 0));
    float m_WaitPosition = Value("hoversAt", -3.5f);  // in games; below the middle of the screen
    float m_PuzzleWaitPosition = Value("hoversAtInPuzzles", -5.2f);
    float m_TimerOffest = Value("belowClock", -1.131f);
    float m_WaitLeftLimit = Value("left", -2.327f), m_WaitRightLimit = Value("right", 1.273f);

    engine::Ref<IGame> m_Game;
    HandState m_State = HandState::Idle;
    engine::Ref<MovablePiece> m_PickPiece;
    float m_MoveTime = 0, m_WaitTime = 0;  // remaining seconds
    std::function<void()> m_OnReached;
    engine::RoutineHandle m_Reaching;
};

}  // namespace braxel
