#include "puzzles/screens/puzzles.h"

#include "chess/game/game_mgr.h"
#include "economy/quests/quest_service.h"
#include "engine/core/log.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "framework/scenes/scene_mgr.h"
#include "net/login/login_steps.h"
#include "net/renewals.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "puzzles/puzzle_game_service.h"
#include "puzzles/screens/solving/puzzle_play.h"
#include "puzzles/screens/solving/puzzle_quest_play.h"

namespace braxel {
namespace {

class ScenePuzzle : public Scene {
public:
    void Entry(const SceneParam& param) override {
        const auto& puzzle = static_cast<const ScenePuzzleParam&>(param);
        GameMgr::Instance().SetService(Play(puzzle));
        Braxel::PlayerService().SetEnterGameLevel();
        AudioMgr::Instance().PlayBGM("flowers", 0.5f);
    }
    void OnLoaded() override {
        if (GamePlay* play = GameMgr::Instance().Service()) return play->OnSceneLoaded();
        GameMgr::Instance().LeaveGame();
    }
    void Exit() override {
        GameMgr::Instance().DisposeGame();
        AudioMgr::Instance().StopBGM();
    }

private:
    static std::unique_ptr<GamePlay> Play(const ScenePuzzleParam& param) {
        if (param.m_ModeType == ScenePuzzleParam::PuzzleModeType::Puzzle) {
            return std::make_unique<PuzzlePlay>(param.m_Tier, param.m_Stage, param.m_Puzzle);
        }
        const QuestPtr quest = Braxel::QuestService().GetQuestEntity(param.m_QuestUID);
        if (quest && !quest->PuzzleList.empty()) return std::make_unique<PuzzleQuestPlay>(quest);
        engine::log::Error("quest {} has no puzzles", param.m_QuestUID);
        return {};
    }
};

}  // namespace

void StartPuzzles() {
    SceneMgr::Instance().SetScene(ESceneType::PUZZLE, std::make_unique<ScenePuzzle>());
    LoginSteps::Get().enterPuzzle = [] { GameMgr::Instance().EnterPuzzle(); };
    Renewals::On([] { return OwnPlayer().PuzzleCD.Value(); },
                 [] { Braxel::PuzzleGameService().UpdateFinalPuzzleStage(); });
}

}  // namespace braxel
