#pragma once

#include "chess/game/game_dialogs.h"
#include "economy/screens/results/live_game_results_animation_manager.h"
#include "economy/screens/results/live_game_results_ranking_animation_manager.h"
#include "economy/screens/results/result_buttons.h"
#include "economy/screens/results/result_stage.h"
#include "ui/kit/player_info.h"

namespace braxel {

// The result of a rated game: its effect on the ratings and leagues of both players, and on the player's
// place in the ranking.
class LiveGameResultPanel : public engine::Component, public IGameResult {
public:
    void SetData(GamePtr game) override;
    void OnStart() override;

private:
    void ShowPlayers();
    void ShowFriendRequest();
    void ShowRatings();
    void FinishGameTutorial();
    void OnReportBtn();

    engine::Ref<ResultStage> stage_ = Bind("Stage");
    engine::Ref<ResultButtons> buttons_ = Bind("Buttons");
    engine::Ref<LiveGameResultsAnimationManager> resultsAnimationManager = Bind("PlayerBox");
    engine::Ref<LiveGameResultsRankingAnimationManager> rankingAnimationManager = Bind("Ranking");
    engine::Ref<PlayerInfo> self_ = Bind("PlayerBox");
    engine::Ref<engine::Label> m_SelfDeltaRateCurrent = Bind("m_SelfDeltaRateCurrent");

    engine::Ref<PlayerInfo> other_ = Bind("m_OtherBackRect");
    engine::Ref<engine::Button> otherHead_ = Bind("OtherHead");
    engine::Ref<engine::Label> m_OtherDeltaRate = Bind("m_OtherDeltaRate");
    engine::Ref<ResultProgressSlider> m_OtherRankProgress = Bind("m_OtherRankProgress");
    engine::Ref<engine::Rect> m_OtherBackRect = Bind("m_OtherBackRect");
    engine::Vec2 m_FriendSize = Value("m_FriendSize", engine::Vec2(0, 0));  // without the box beside it
    float friendBar_ = Value("friendBar", 0.f);
    engine::Ref<engine::Object> m_AddFriendRoot = Bind("m_AddFriendRoot");
    engine::Ref<engine::Button> m_AddFriendBtn = Bind("m_AddFriendBtn");
    engine::Ref<engine::Object> m_Requested = Bind("m_Requested");
    engine::Ref<engine::Button> m_ReportBtn = Bind("m_ReportBtn");
    GamePtr m_GameEntity;
};

}  // namespace braxel
