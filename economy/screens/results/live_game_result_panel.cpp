#include "economy/screens/results/live_game_result_panel.h"

#include <algorithm>
#include <cmath>

#include "chess/game/bot_opponent.h"
#include "chess/rules/piece.h"
#include "economy/screens/results/report_panel.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "framework/services/analytic_mgr.h"
#include "framework/tutorial_progress.h"
#include "onboarding/tutorial_manager.h"
#include "player/leagues.h"
#include "player/own_card.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "player/profile_service.h"
#include "social/friends/friends_repository.h"
#include "social/friends/friends_service.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

namespace {

struct Change {
    float before;
    int points;

    float After() const { return std::max(before + static_cast<float>(points), 1.f); }
    float ProgressBefore() const { return GetRankProgress(before); }
    // Relative to the league in which the game began: from 1 after a promotion, and below 0 after a demotion.
    // In the highest league both values are 1.
    float ProgressAfter() const {
        return GetRankProgress(After()) + static_cast<float>(GetRankLevel(before) - GetRankLevel(After()));
    }
};

}  // namespace

REGISTER_COMPONENT(LiveGameResultPanel);

void LiveGameResultPanel::SetData(GamePtr game) {
    m_GameEntity = std::move(game);
    stage_->Show(m_GameEntity);
    buttons_->Show(m_GameEntity);
    ShowPlayers();
    ShowRatings();
}

void LiveGameResultPanel::ShowPlayers() {
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    const GameEntity& game = *m_GameEntity;
    const bool isFast = game.GameType == FAST;
    const OwnCard card = OwnCard::Get();
    self_->Show(UILoad::GetGameModeIconByElo(game.GameType, "Mid", isFast ? player.FastElo : player.SlowElo),
                card.name, card.country, PlayerCaption(player.Level(), player.Collection()));
    other_->Show(UILoad::GetGameModeIcon(game.GameType, "Mid", game.OpponentRankLevel()),
                 game.OpponentUserName(), game.OpponentCountry(),
                 PlayerCaption(game.OpponentLevel(), game.OpponentTotalCollection()));

    const std::int64_t uid = game.OpponentUserUid();
    Braxel::ProfileService().OpenWith(*otherHead_, uid);
    ShowFriendRequest();
    if (uid == kBot || !Braxel::FriendsService().IsPlayerIsFriend(uid)) return;
    m_AddFriendRoot->SetActive(false);
    m_OtherBackRect->SetSize(m_FriendSize);
    m_OtherRankProgress->GetRect().SetWidth(friendBar_);
}

// The player may have asked after an earlier game, or on the opponent's profile. An accepted request is no
// longer listed after a refresh.
void LiveGameResultPanel::ShowFriendRequest() {
    const std::int64_t uid = m_GameEntity->OpponentUserUid();
    const bool isRequested =
        Braxel::FriendsService().IsPlayerRequested(uid) || Braxel::FriendsService().IsPlayerIsFriend(uid);
    m_AddFriendBtn->GetObject().SetActive(!isRequested);
    m_Requested->SetActive(isRequested);
}

// The player's rating changes only after this screen has opened.
void LiveGameResultPanel::ShowRatings() {
    const GameEntity& game = *m_GameEntity;
    const PlayerEntity& player = *PlayerRepository::Instance().Get();
    const S2C_57_get_game_reward& reward = game.RewardData;
    const int white = static_cast<int>(reward.whiteeloscore()),
              black = static_cast<int>(reward.blackeloscore());
    const bool isWhite = game.SelfColor() == Piece::White;
    const bool isLost = GetGameResult(reward.outcome(), game.SelfColor()) == GameResult::Loss;
    const Change own{std::floor(game.GameType == FAST ? player.FastElo : player.SlowElo),
                     isWhite ? white : black};
    const Change other{std::floor(game.OpponentRank()), isWhite ? black : white};

    m_SelfDeltaRateCurrent->SetText(engine::Format("{0} pts", own.After()));
    resultsAnimationManager->SetData({.gameType = game.GameType,
                                      .points = own.points,
                                      .before = own.before,
                                      .after = own.After(),
                                      .progressBefore = own.ProgressBefore(),
                                      .progressAfter = own.ProgressAfter(),
                                      // A draw against a weaker player costs points.
                                      .isGain = own.points > 0 || (own.points == 0 && !isLost)});
    rankingAnimationManager->Initialize(game.GameType, own.points, static_cast<int>(own.After()));

    m_OtherDeltaRate->SetText(engine::Format(other.points >= 0 ? "{0} pts <color=#F6A912><b>+{1}</b></color>"
                                                               : "{0} pts <color=#E5263D><b>{1}</b></color>",
                                             other.After(), other.points));
    m_OtherRankProgress->SetValues(other.ProgressAfter(), other.ProgressBefore());
    m_OtherRankProgress->ShowCurrent(std::min(other.ProgressAfter(), other.ProgressBefore()));
}

void LiveGameResultPanel::OnStart() {
    m_AddFriendBtn->onClick.Add(
        this, [this] { Braxel::FriendsService().ReqAddFriendByGameID(m_GameEntity->GameID); });
    FriendsRepository::Instance().m_RequestedLists.CollectionChanged.Add(
        this, [this](const auto&) { ShowFriendRequest(); });
    m_ReportBtn->onClick.Add(this, &LiveGameResultPanel::OnReportBtn);
    FinishGameTutorial();
}

void LiveGameResultPanel::FinishGameTutorial() {
    if (!TutorialManager::MatchesTutorialVersion()) return;
    TutorialManager::FinishGameTutorial();
    using TutorialProgress::Pvp::kFirstGameOver, TutorialProgress::Pvp::kSecondGameOver;
    PlayerService& service = Braxel::PlayerService();
    const int progress = service.GetTutorialProgress();
    if (service.GetTutorialPath() != TutorialPathType::Pvp || progress >= kSecondGameOver) return;
    const int step = progress < kFirstGameOver ? kFirstGameOver : kSecondGameOver;
    AnalyticMgr::LogTutorialEvent(TutorialPathType::Pvp, step);
    service.SetTutorialProgress(step);
}

void LiveGameResultPanel::OnReportBtn() {
    const auto markReported = [button = m_ReportBtn] {
        if (!button) return;
        button->SetInteractable(false);
        button->GetObject().Find("Icon")->SetActive(false);
        button->GetObject().Find("Reported")->SetActive(true);
    };
    PanelMgr::Instance()
        .OpenPanel<ReportPanel>("ReportPanel")
        ->SetData(m_GameEntity->OpponentUserName(), m_GameEntity->OpponentUserUid(), markReported);
}

}  // namespace braxel
