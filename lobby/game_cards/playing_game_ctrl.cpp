#include "lobby/game_cards/playing_game_ctrl.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_mgr.h"
#include "chess/records/game_kinds.h"
#include "chess/records/playing_game_repository.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "framework/time_mgr.h"
#include "lobby/play_page/play_page_ctrl.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/limits.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(PlayingGameCtrl);

void PlayingGameCtrl::Init(std::int64_t gameID, PlayPageCtrl& page) {
    Show(PlayingGameRepository::Instance().Get(gameID), page);
    m_GameEntity->Outcome.ValueChanged.Add(this, &PlayingGameCtrl::OnGameOver);
    m_GameEntity->PGN.ValueChanged.Add(this, &PlayingGameCtrl::OnTurnChange);
    for (const auto& button : {m_ViewBoardBtn, m_PlayBtn, m_RewardBtn}) {
        button->onClick.Add(this, &PlayingGameCtrl::OnPlayBtn);
    }
    m_NudgeBtn->onClick.Add(this, &PlayingGameCtrl::OnNudgeBtn);
    OnShow();
}

void PlayingGameCtrl::OnShow() {
    if (m_GameEntity && !m_UpdateTimeCoroutine.IsRunning())
        m_UpdateTimeCoroutine = StartRoutine(UpdateTime());
}

void PlayingGameCtrl::OnGameOver() {
    if (m_GameEntity->Outcome == NORMAL) return;
    ChangeGameState(PlayGameState::Finish);
    RefreshGameTag();
    m_PlayPage->SortGames();
}

void PlayingGameCtrl::OnTurnChange() {
    ShowCaptures();
    RefreshGameTag();
    SetHead(Braxel::ChessGameService().GetPlayingHeadIcon(m_GameEntity->GameID));
    if (m_GameEntity->Outcome == NORMAL) {
        const bool isSelfTurn = m_GameEntity->IsSelfTurn();
        if (isSelfTurn && m_IsInitTurn) AudioMgr::Instance().PlayEffect("scroll_head_icon");
        ChangeGameState(isSelfTurn || IsLive(m_GameEntity->GameType) ? PlayGameState::SelfTurn
                                                                     : PlayGameState::OpponentTurn);
    }
    if (m_IsInitTurn) m_PlayPage->SortGames();
    m_IsInitTurn = true;
}

void PlayingGameCtrl::ChangeGameState(PlayGameState state) {
    if (m_GameState == PlayGameState::Finish) return;
    m_GameState = state;
    m_PlayBtn->GetObject().SetActive(state == PlayGameState::SelfTurn);
    m_ViewBoardBtn->GetObject().SetActive(state == PlayGameState::OpponentTurn);
    m_RewardBtn->GetObject().SetActive(state == PlayGameState::Finish);
    m_NudgeBtn->GetObject().SetActive(false);
    m_Nudged->SetActive(state == PlayGameState::Finish);
    RefreshNudgeState();
    if (state != PlayGameState::Finish) return;
    m_ClockCtrl->GetObject().SetActive(false);
    ShowResult();
}

// An open card always shows the captured pieces.
void PlayingGameCtrl::RefreshGameTag() {
    const bool isNew = !IsOpen() && m_GameEntity->Outcome == NORMAL && m_GameEntity->SelfMoveCount() == 0;
    m_NewGameTag->SetActive(isNew);
    m_CapturedPieceTag->SetActive(!isNew);
}

engine::Routine PlayingGameCtrl::UpdateTime() {
    for (;;) {
        const bool isSelfTurn = m_GameEntity->IsSelfTurn();
        const bool isLive = IsLive(m_GameEntity->GameType);
        if (m_GameState != PlayGameState::Finish) {
            // The clock of a live game doesn't run while the opponent thinks.
            if (isSelfTurn || !isLive) m_ClockCtrl->ManualUpdateRotate();
            m_ClockCtrl->SetRemainTime(isSelfTurn || isLive ? m_GameEntity->SelfRemainTime()
                                                            : m_GameEntity->OpponentRemainTime());
        }
        RefreshNudgeState();
        co_await engine::Seconds{1};
    }
}

void PlayingGameCtrl::RefreshNudgeState() {
    if (m_GameState != PlayGameState::OpponentTurn) return;
    const std::int64_t last = m_GameEntity->LastNudgeTime;
    const bool wasNudged = last != 0 && TimeMgr::Instance().TimeStamp() - last < kNudgePause;
    m_Nudged->SetActive(wasNudged);
    m_NudgeBtn->GetObject().SetActive(!wasNudged);
}

void PlayingGameCtrl::OnNudgeBtn() {
    AudioMgr::Instance().PlayEffect("scroll_head_icon");
    const std::int64_t before = m_GameEntity->LastNudgeTime;
    m_GameEntity->LastNudgeTime.SetValue(TimeMgr::Instance().TimeStamp());
    RefreshNudgeState();

    auto request = SignedRequest<C2S_48_nudge_game>(m_GameEntity->GameID);
    NetworkMgr::Instance().Send(
        request, [](const S2C_49_nudge_game&) {},
        [game = m_GameEntity, before, card = engine::Ref<PlayingGameCtrl>(this)](Error) {
            game->LastNudgeTime.SetValue(before);
            if (card) card->RefreshNudgeState();
        });
}

void PlayingGameCtrl::OnPlayBtn() {
    if (!m_PlayPage->playButtonPressed) {
        GameMgr::Instance().EnterGame(m_GameEntity->GameID, GameLive::Playing);
    }
}

}  // namespace braxel
