#include "board/board.h"

#include "board/scene/scene_game.h"
#include "framework/scenes/scene_mgr.h"

namespace braxel {

void StartBoard() {
    SceneMgr::Instance().SetScene(ESceneType::GAME, std::make_unique<SceneGame>());
}

}  // namespace braxel
