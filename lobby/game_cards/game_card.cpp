#include "lobby/game_cards/game_card.h"

#include "chess/game/bot_opponent.h"
#include "chess/rules/board_logic.h"
#include "engine/anim/tween.h"
#include "engine/data/resources.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/ui/input_router.h"
#include "framework/braxel.h"
#include "lobby/play_page/play_page_ctrl.h"
#include "player/profile_service.h"
#include "ui/animation/motion.h"
#include "ui/kit/captured_pieces.h"
#include "ui/kit/player_info.h"
#include "ui/kit/pointer_trigger_listener.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using engine::Object;
using engine::PointerEvent;

namespace {

std::shared_ptr<const engine::Sprite> Picture(const std::string& name) {
    return engine::Resources::Get().Load<engine::Sprite>("Sprites/UISprite/PlayPageCtrl/" + name);
}

}  // namespace

void GameCard::Show(GamePtr game, PlayPageCtrl& page) {
    m_GameEntity = std::move(game);
    m_PlayPage = &page;
    const std::string name = m_GameEntity->OpponentUserName();
    m_OpponentName->SetText(name);
    m_OpponentLevel->SetText(
        PlayerCaption(m_GameEntity->OpponentLevel(), m_GameEntity->OpponentTotalCollection()));
    m_OpponentCapturedText->SetText(engine::Format("{0} captured", name));

    PointerTriggerListener::Get(GetObject()).onClick.Add(this, [this](PointerEvent&) {
        engine::InputRouter::Get().ForgetPress(GetObject());  // a double click opens or closes it once
        Toggle();
    });
    const std::int64_t opponent = m_GameEntity->OpponentUserUid();
    if (opponent != kBot) Braxel::ProfileService().OpenWith(m_HeadIcon->GetObject(), opponent);
    page.onItemExpand.Add(this, [this](Object& card) {
        if (&card == &GetObject() || !isOpen_) return;
        Close();
        // A card that closes above the tapped one must not move it away from the finger.
        const bool isAbove = GetTransform().Position().y > card.GetTransform().Position().y;
        if (isAbove) m_PlayPage->ScrollBy(closedHeight_ - openHeight_, kUnfoldSeconds);
    });
    m_DetailRoot->SetActive(false);
    GetRect().SetHeight(closedHeight_);
}

void GameCard::Open() {
    if (isOpen_) return;
    SetOpen(true);
    m_PlayPage->ItemExpand(GetObject());
}

void GameCard::OpenAtOnce() {
    Open();
    engine::Tween::CompleteOn(GetRect());
}

void GameCard::Close() {
    if (isOpen_) SetOpen(false);
}

void GameCard::SetOpen(bool open) {
    isOpen_ = open;
    if (open) m_DetailRoot->SetActive(true);
    engine::Tween::Resize(GetRect(), {engine::kKeep, open ? openHeight_ : closedHeight_}, kUnfoldSeconds)
        .OnComplete(this, [this] { m_DetailRoot->SetActive(isOpen_); });
    OnOpenedOrClosed();
    ShowCaptures();
}

void GameCard::ShowResult() {
    const std::string result = m_GameEntity->SelfGameResult();
    m_ResultIcon->GetObject().SetActive(true);
    m_ResultIcon->SetSprite(Picture(result));
    m_ResultText->SetText(result);
}

void GameCard::ShowCaptures() {
    static const engine::Color kGrey(0.5294118f, 0.5647059f, 0.6509804f, 1);
    static const engine::Color kOrange(0.9647059f, 0.6627451f, 0.07058824f, 1);

    BoardLogic board;
    board.LoadPositionFromPGN(m_GameEntity->PGN.Value());
    m_RemainPieceText->SetText(engine::Format("PIECES {0}/32", board.GetAllCapturedCount()));
    m_RemainPieceText->SetColor(isOpen_ ? kOrange : kGrey);
    m_ArrowIcon->SetSprite(Picture(isOpen_ ? "arrow_up" : "arrow_down"));
    if (!isOpen_) return;
    const auto show = [&](engine::Object& tray, engine::Object& nothing, int color) {
        const auto captured = board.GetCapuredList(color);
        ShowCapturedPieces(tray, *m_PiecePrefab, captured);
        nothing.SetActive(captured.empty());
    };
    show(*m_SelfCapturePiece, *noOwn_, m_GameEntity->SelfColor());
    show(*m_OtherCapturePiece, *noOther_, m_GameEntity->OpponentColor());
}

}  // namespace braxel
