#include "lobby/lobby_links.h"

#include "engine/core/log.h"
#include "engine/data/resources.h"
#include "engine/scene/template.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

void LogMissing(const std::string& what) {
    engine::log::Info("#Lobby# There is no {} yet", what);
}

}  // namespace

LobbyLinks::LobbyLinks()
    : showProfile([](std::int64_t) { LogMissing("profile"); }) {}

LobbyLinks& LobbyLinks::Get() {
    static LobbyLinks links;
    return links;
}

void LobbyLinks::OpenPanel(const std::string& name) {
    if (!engine::Resources::Get().Load<engine::Template>("UIPrefab/" + name)) return LogMissing(name);
    PanelMgr::Instance().OpenPanel(name);
}

}  // namespace braxel
