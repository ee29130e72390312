#include "social/screens/squads/squad_tab.h"

#include "engine/scene/component_types.h"
#include "lobby/lobby_panel.h"
#include "social/screens/squads/squad_ctrl.h"

namespace braxel {

REGISTER_COMPONENT(SquadTab);

// SquadCtrl::Instance is null if a game hides the lobby, since its pages aren't created then.

void SquadTab::OpenSquad(std::int64_t uid) {
    LobbyPanel::GoTo(PageType::Squad);
    if (SquadCtrl::Instance) SquadCtrl::Instance->m_TopSquadListCtrl->OpenSquad(uid);
}

void SquadTab::OpenFreeSlot() {
    LobbyPanel::GoTo(PageType::Squad);
    const int free = static_cast<int>(SquadRepository::Instance().list_squads.size());
    if (!SquadCtrl::Instance || free >= SquadService::GetSquadMaxCount()) return;
    SquadCtrl::Instance->m_TopSquadListCtrl->OpenSquadAtIndex(free);
}

}  // namespace braxel
