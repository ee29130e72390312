#include "board/dialogs/game_view_panel.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "chess/game/game_variants.h"
#include "chess/rules/board_logic.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "player/system_setting_service.h"
#include "ui/kit/player_info.h"

namespace braxel {

REGISTER_COMPONENT(GameViewPanel);

void GameViewPanel::OnStart() {
    m_GameEntity = FindWaitingGame();
    if (!m_GameEntity) return card_->Close();
    GameMgr::Instance().Game().onGameFinish.Add(this, [this] { card_->Close(); });
    card_->onCloseAsked.Add(this, [this] {
        Braxel::SystemSettingService().SetFriendGameShowOtherGameSetting(false);
        card_->Close();
    });
    m_PlayBtn->onClick.Add(this, &GameViewPanel::OnPlayBtn);
    m_RewardBtn->onClick.Add(this, &GameViewPanel::OnPlayBtn);
    m_OpponentName->SetText(m_GameEntity->OpponentUserName());
    m_OpponentLevel->SetText(
        PlayerCaption(m_GameEntity->OpponentLevel(), m_GameEntity->OpponentTotalCollection()));
    following_ += m_GameEntity->Outcome.ValueChanged.Add(this, &GameViewPanel::ShowGame);
    following_ += m_GameEntity->PGN.ValueChanged.Add(this, &GameViewPanel::ShowGame);
    StartRoutine(UpdateTime());
}

void GameViewPanel::ShowGame() {
    const bool isOver = m_GameEntity->Outcome != protodata::NORMAL;
    const bool isNew = !isOver && m_GameEntity->SelfMoveCount() == 0;
    m_HeadIcon->SetSprite(Braxel::ChessGameService().GetPlayingHeadIcon(m_GameEntity->GameID));
    m_PlayBtn->GetObject().SetActive(!isOver && m_GameEntity->IsSelfTurn());
    m_RewardBtn->GetObject().SetActive(isOver);
    m_ClockCtrl->GetObject().SetActive(!isOver);
    m_ResultIcon->GetObject().SetActive(isOver);
    if (isOver) {
        m_ResultIcon->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
            "Sprites/UISprite/PlayPageCtrl/" + m_GameEntity->SelfGameResult()));
    }
    m_NewGameTag->SetActive(isNew);
    m_RemainPieceText->GetObject().SetActive(!isNew);
    BoardLogic board;
    board.LoadPositionFromPGN(m_GameEntity->PGN.Value());
    m_RemainPieceText->SetText(engine::Format("PIECES {0}/32", board.GetAllCapturedCount()));
}

engine::Routine GameViewPanel::UpdateTime() {
    for (;;) {
        m_ClockCtrl->ManualUpdateRotate();
        m_ClockCtrl->SetRemainTime(m_GameEntity->SelfRemainTime());
        co_await engine::Seconds{1};
    }
}

void GameViewPanel::OnPlayBtn() {
    card_->Close(
        [id = m_GameEntity->GameID.Value()] { GameMgr::Instance().EnterGame(id, GameLive::Playing); });
}

}  // namespace braxel
