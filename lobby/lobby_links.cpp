#include "lobby/lobby_links.h"

#include "engine/core/log.h"
#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

void LobbyLinks::OpenPanel(const std::string& name) {
    if (engine::Resources::Get().Load<engine::Template>("UIPrefab/" + name)) {
        PanelMgr::Instance().OpenPanel(name);
    } else {
        engine::log::Info("#Lobby# There is no {} yet", name);
    }
}

}  // namespace braxel
