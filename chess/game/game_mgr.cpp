#include "chess/game/game_mgr.h"

#include <stdexcept>

#include "chess/game/chess_game_service.h"
#include "chess/game/game_dialogs.h"
#include "chess/game/recorded_game.h"
#include "chess/records/collecttion_game_repository.h"
#include "chess/records/history_game_repository.h"
#include "chess/records/pin_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "framework/braxel.h"
#include "framework/scenes/scene_mgr.h"
#include "player/player_repository.h"
#include "social/squads/squad_service.h"
#include "ui/animation/animation_manager.h"
#include "ui/animation/ui_animated_panel.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_tip_panel.h"

namespace braxel {

GamePtr GameMgr::FindGame(std::int64_t uid, GameLive live) {
    switch (live) {
        case GameLive::Playing:
            return PlayingGameRepository::Instance().Get(uid);
        case GameLive::History:
            return HistoryGameRepository::Instance().Get(uid);
        case GameLive::Save:
            return CollecttionGameRepository::Instance().Get(uid);
        case GameLive::MyProfilePin:
        case GameLive::PublicProfilePin:
            return PinGameRepository::Instance().Get(uid);
        case GameLive::PublicProfileHistory:
            return ProfileHistoryGameRepository::Instance().Get(uid);
        case GameLive::Squad: {
            GamePtr game = Braxel::SquadService().GetSquadGame(uid);
            // The player may have saved or pinned their own game since it was shared.
            const GamePtr own = HistoryGameRepository::Instance().Get(uid);
            if (!game || !own) return game;
            game->Collected.SetValue(own->Collected);
            game->Pinned.SetValue(own->Pinned);
            return game;
        }
        default:
            return nullptr;
    }
}

void GameMgr::EnterGame(std::int64_t uid, GameLive live) {
    const auto enter = [=, this] {
        SceneMgr::Instance().EntryScene(ESceneType::GAME, SceneGameParam(uid, live, IsActive(uid)));
        OnEnteringGame.Raise();
    };
    constexpr const char* kGone = "This game is not available any more.";
    // Another game, opened from the opponent's profile, would hide the live one while its clock runs on.
    if (live != GameLive::Playing && !IsActive(uid) && ChessGameService::IsPlayingLive())
        return UITipPanel::Say("Finish your game first.");
    if (FindGame(uid, live)) return enter();
    if (live != GameLive::Playing) return UITipPanel::Say(kGone);
    PlayingGameRepository::Instance().UpdateGameEntity(
        uid, [=](const GamePtr&) { enter(); }, [=] { UITipPanel::Say(kGone); });
}

void GameMgr::EnterSearchGame() {
    SceneMgr::Instance().EntryScene(ESceneType::GAME, SceneGameParam(0, GameLive::DailySearch));
}

void GameMgr::SearchOpponent(protodata::GameType mode) {
    PanelMgr& panels = PanelMgr::Instance();
    panels.ClosePanel("LobbyPanel");
    const auto panel = panels.OpenPanel<IMatchPanel>("MatchPlayerPanel");
    panel->SetGameMode(mode);
    panels.GetPanel<UIAnimatedPanel>("MatchPlayerPanel")->Initialize();
    AnimationManager::Instance().PlayAnimation("Match_Player_Panel_Appears", [panel] {
        // The player may already have left the panel.
        if (panel) AnimationManager::Instance().PlayAnimation("Match_Player_Searching_Opponent");
    });
}

void GameMgr::EnterPuzzle() {
    const auto player = PlayerRepository::Instance().Get();
    EnterPuzzle(player->BossTier, player->BossStage, player->BossPuzzle);
}

void GameMgr::EnterPuzzle(int tier, int stage, int puzzle) {
    SceneMgr::Instance().EntryScene(ESceneType::PUZZLE, ScenePuzzleParam(tier, stage, puzzle));
}

void GameMgr::EnterPuzzleQuest(std::int64_t questID) {
    SceneMgr::Instance().EntryScene(ESceneType::PUZZLE, ScenePuzzleParam(questID));
}

void GameMgr::EnterAcademy(const std::string& path) {
    AcademySceneParam param;
    param.m_Path = path;
    SceneMgr::Instance().EntryScene(ESceneType::ACADEMY, param);
}

void GameMgr::EnterAcademy(int cid) {
    AcademySceneParam param;
    param.m_Cid = cid;
    SceneMgr::Instance().EntryScene(ESceneType::ACADEMY, param);
}

void GameMgr::EnterSectionPractice(const std::string& sectionID) {
    AcademySceneParam param;
    param.m_SectionID = sectionID;
    param.m_IsPractice = true;
    SceneMgr::Instance().EntryScene(ESceneType::ACADEMY, param);
}

void GameMgr::LeaveGame() {
    const bool returns = service_ && service_->IsReturnToPreviousUI();
    SceneMgr::Instance().EntryScene(ESceneType::LOBBY, SceneLobbyParam(returns));
}

IGame& GameMgr::Game() const {
    if (!service_ || !service_->Game()) throw std::logic_error("no game is on the screen");
    return *service_->Game();
}

bool GameMgr::IsActive(std::int64_t gameID) const {
    return service_ && service_->Game() && service_->Game()->IsServerGame() && Game().GameID() == gameID;
}

GamePtr GameMgr::ShownRecord(std::int64_t gameID) const {
    const auto* game = IsActive(gameID) ? dynamic_cast<const RecordedGame*>(&Game()) : nullptr;
    return game ? game->Entity() : nullptr;
}

void GameMgr::SetService(std::unique_ptr<GamePlay> play) {
    DisposeGame();
    service_ = std::move(play);
}

void GameMgr::DisposeGame() {
    if (!service_) return;
    service_->Shutdown();
    service_.reset();
}

}  // namespace braxel
