#include "board/scene/scene_game.h"

#include "board/scene/battle_play.h"
#include "board/scene/daily_search_play.h"
#include "chess/game/game_mgr.h"
#include "framework/braxel.h"
#include "player/player_service.h"

namespace braxel {

void SceneGame::Entry(const SceneParam& param) {
    const auto& game = dynamic_cast<const SceneGameParam&>(param);
    Braxel::PlayerService().SetEnterGameLevel();
    if (game.m_Live == GameLive::DailySearch) {
        GameMgr::Instance().SetService(std::make_unique<DailySearchPlay>());
    } else {
        GameMgr::Instance().SetService(std::make_unique<BattlePlay>(game));
    }
}

void SceneGame::OnLoaded() {
    if (GamePlay* play = GameMgr::Instance().Service()) play->OnSceneLoaded();
}

void SceneGame::Exit() {
    GameMgr::Instance().DisposeGame();
}

}  // namespace braxel
