#include "chess/game/game_ending.h"

#include "chess/game/chess_game_service.h"
#include "chess/game/game_dialogs.h"
#include "chess/game/game_play.h"
#include "chess/game/i_board.h"
#include "chess/records/game_kinds.h"
#include "engine/ui/input_router.h"
#include "framework/audio/audio_mgr.h"
#include "framework/boot/coroutine_mgr.h"
#include "framework/braxel.h"
#include "ui/animation/animation_manager.h"
#include "ui/animation/ui_animated_panel.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

using namespace protodata;

GameEnding::GameEnding(IGame& game, GamePtr entity, GamePlay& play)
    : game_(game), entity_(std::move(entity)), play_(play) {}

GameEnding::~GameEnding() {
    clocks_.Stop();
}

void GameEnding::Present() {
    switch (entity_->Outcome) {
        case BLCAK_CHECKMATE:
        case WHITE_CHECKMATE:
        case BLACK_RESIGNATION:
        case WHITE_RESIGNATION:
            AudioMgr::Instance().PlayEffectDelayed("V2/v2_move_capture_02", 0.2f);
            FinishAfterPresentation();
            return game_.Board().HandleCheckMate();
        case STALEMATE:
            FinishAfterPresentation();
            return game_.Board().HandleStalemate();
        case BLACK_TIME_OUT:
        case WHITE_TIME_OUT:
            FinishAfterPresentation();
            clocks_.Stop();
            clocks_ = CoroutineMgr::Instance->StartRoutine(WatchClocks());
            return;
        default:  // all other draws leave the board as it is
            Braxel::ChessGameService().FetchGameReward(entity_->GameID);
    }
}

void GameEnding::FinishAfterPresentation() {
    following_.DisconnectAll();
    following_ += game_.Board().IsCompleteDefeatAnim().ValueChanged.Add([this] {
        if (!game_.Board().IsCompleteDefeatAnim()) return;
        play_.PlayExitAnimation({});
        Braxel::ChessGameService().FetchGameReward(entity_->GameID);
    });
}

// The clocks of server and screen may differ a little. The player should see the time run out.
engine::Routine GameEnding::WatchClocks() {
    const auto hasRunOut = [this] {
        return entity_->WaitOutTime == 0 || game_.SelfPlayer().RemainTime() == 0 ||
               game_.OpponentPlayer().RemainTime() == 0;
    };
    do {
        co_await engine::Seconds(0.1f);
    } while (!hasRunOut());
    co_await engine::Seconds(1);
    game_.Board().IsCompleteDefeatAnim().SetValue(true);
}

void GameEnding::ShowResult() {
    // The server's list may mark the reward as given without containing it.
    if (entity_->RewardData.Value().uid() != entity_->GameID) return;
    const bool isLive = IsLive(entity_->GameType);
    const std::string panel = entity_->GameType == BOSS ? "BossGameResultPanel"
                              : isLive                  ? "LiveGameResultPanel"
                                                        : "FriendGameResultPanel";
    engine::Object& screen = PanelMgr::Instance().OpenPanel(panel);
    // The player may still be tapping the board while the result appears.
    constexpr float kAppears = 0.55f;
    engine::InputRouter::Get().BeginGracePeriod(screen.GetRect(), kAppears + engine::InputRouter::kReaction);
    screen.Get<IGameResult>()->SetData(entity_);
    if (entity_->GameType == BOSS) return;
    screen.Get<UIAnimatedPanel>()->Initialize();
    AnimationManager::Instance().PlayAnimation(isLive ? "Live_Game_Result_Panel_Appears"
                                                      : "Friend_Game_Result_Panel_Appears");
}

}  // namespace braxel
