#include "lobby/lobby.h"

#include "framework/scenes/scene_mgr.h"
#include "lobby/scene_lobby.h"

namespace braxel {

void StartLobby() {
    SceneMgr::Instance().SetScene(ESceneType::LOBBY, std::make_unique<SceneLobby>());
}

}  // namespace braxel
