#include "board/items/move_location_ctrl.h"

#include "chess/game/i_board.h"
#include "chess/game/i_game.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/audio/audio_mgr.h"

namespace braxel {

void MoveLocationCtrl::Init(Coord square, Coord start, bool canMove) {
    m_Index = square.SquareIndex();
    m_MDistance = start.GetMDistance(square);
    m_CanMove = canMove;
    PlaceOn(square);
    m_Renderer->SetColor({0, 0, 0, 0});
    m_CaptureTag->GetObject().SetActive(false);
    RefreshSprite();
}

void MoveLocationCtrl::SetAnim(int level) {
    m_Coroutine = StartRoutine(Appear(level));
}

engine::Routine MoveLocationCtrl::Appear(int level) {
    constexpr float kStep = 0.05f, kGrow = 0.25f, kSmall = 0.4f;
    static const engine::Curve kOvershoot({{0, 0, 0, 4}, {0.5f, 1.25f}, {1, 1}});
    if (level > 0) co_await engine::Seconds(static_cast<float>(level) * kStep);
    const bool canCapture = m_MDistance > 0 && m_Game->Board().TryMarkPieceCanCapture(m_Index);
    m_CaptureTag->GetObject().SetActive(canCapture && m_CanMove);
    engine::Tween::Tint(m_Renderer, engine::kWhite, kStep);
    for (const auto& picture : {m_Renderer, m_CaptureTag}) {
        picture->GetTransform().SetLocalScale(kSmall);
        engine::Tween::Scale(picture, 1, kGrow).SetEase(kOvershoot);
    }
    if (level > 0) AudioMgr::Instance().PlayEffect("V4/selecting_piece_dot_0" + std::to_string(level));
}

void MoveLocationCtrl::OnInactive() {
    SquareMark::OnInactive();
    m_Coroutine.Stop();
    for (const auto& picture : {m_Renderer, m_CaptureTag}) engine::Tween::KillOn(picture);
    if (m_Game) m_Game->Board().RevertMarkPiece(m_Index);
}

void MoveLocationCtrl::RefreshSprite() {
    const std::string possible = IsFlat() ? "possibleMove2d" : "possobleMove3d";
    Show(m_CanMove ? possible : "kill" + Look());
    m_CaptureTag->SetSprite(Picture("canCapture" + Look()));
}

REGISTER_COMPONENT(MoveLocationCtrl);

}  // namespace braxel
