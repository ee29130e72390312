#include "ui/lobby/lobby.h"

#include "framework/scenes/scene_mgr.h"
#include "player/player_repository.h"
#include "ui/lobby/scene_lobby.h"
#include "ui/panels/enter_name_panel.h"

namespace braxel {

void StartLobby() {
    SceneMgr::Instance().SetScene(ESceneType::LOBBY, std::make_unique<SceneLobby>());
    EnterNamePanel::saveName = [](const std::string& name) {
        PlayerRepository::Instance().UpdateNickName(name);
    };
}

}  // namespace braxel
