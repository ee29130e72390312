#include "chess/game/game_mgr.h"

#include <stdexcept>

#include "framework/scenes/scene_mgr.h"
#include "player/player_repository.h"

namespace braxel {

void GameMgr::EnterGame(std::int64_t uid, GameLive live) {
    SceneMgr::Instance().EntryScene(ESceneType::GAME, SceneGameParam(uid, live));
    OnEnteringGame.Raise();
}

void GameMgr::EnterSearchGame() {
    SceneMgr::Instance().EntryScene(ESceneType::GAME, SceneGameParam(0, GameLive::DailySearch));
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
