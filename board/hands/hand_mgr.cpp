#include "board/hands/hand_mgr.h"

#include "chess/game/i_game.h"
#include "engine/scene/object.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"

namespace braxel {

void HandMgr::Init(IGame& game) {
    m_Game = &game;
    SelfHand = engine::Object::FindInScene("/SelfHand")->Get<HandCtrl>();
    OtherHand = engine::Object::FindInScene("/OpponentHand")->Get<HandCtrl>();
    SelfHand->Init(game);
    OtherHand->Init(game);
    m_ShowHand = Braxel::LocalSaveService().GetSetting<ShowHandSetting>().IsOn();
    m_ShowOpponentHand = Braxel::LocalSaveService().GetSetting<ShowOpponentHandSetting>().IsOn();
}

engine::Ref<HandCtrl> HandMgr::GetHand(int color) const {
    if (!m_Game) return {};
    return color == m_Game->SelfPlayer().Color() ? SelfHand : OtherHand;
}

engine::Ref<HandCtrl> HandMgr::ShownHand(const MovablePiece& piece) const {
    const auto hand = GetHand(piece.PieceColor());
    return (hand == SelfHand ? m_ShowHand : m_ShowOpponentHand) ? hand : engine::Ref<HandCtrl>();
}

void HandMgr::WaitPiece(MovablePiece& piece) {
    if (const auto hand = ShownHand(piece)) hand->WaitPiece(piece);
}

void HandMgr::DoPickMove(MovablePiece& piece) {
    if (const auto hand = ShownHand(piece)) hand->DoPickMove(piece);
}

void HandMgr::CompletePickMove(MovablePiece& piece) {
    if (const auto hand = ShownHand(piece)) hand->CompletePickMove(piece);
}

void HandMgr::CompleteCaptureMove(MovablePiece& piece) {
    if (const auto hand = ShownHand(piece)) hand->CompleteCaptureMove(piece);
}

void HandMgr::PickUpPiece(MovablePiece& piece) {
    if (const auto hand = GetHand(piece.PieceColor())) hand->PickUpPiece(piece);
}

void HandMgr::DropPiece(MovablePiece& piece) {
    if (const auto hand = GetHand(piece.PieceColor())) hand->DropPiece(piece);
}

void HandMgr::HidePiece(MovablePiece& king, std::function<void()> onEnd, float waitLimitTime) {
    if (const auto hand = GetHand(king.PieceColor())) {
        hand->HidePiece(king, std::move(onEnd), waitLimitTime);
    } else {
        onEnd();
    }
}

}  // namespace braxel
