#include "social/screens/squads/squad_tab.h"

#include <utility>

#include "engine/scene/component_types.h"
#include "lobby/lobby_panel.h"
#include "social/screens/squads/squad_ctrl.h"

namespace braxel {

REGISTER_COMPONENT(SquadTab);

void SquadTab::OpenSquad(std::int64_t uid) {
    LobbyPanel::GoTo(PageType::Squad);
    wanted_ = uid;
}

void SquadTab::OpenFreeSlot() {
    OpenSquad(0);
}

// Chooses the slot only now, since a game may have hidden the lobby, whose pages are then created or shown
// later.
void SquadTab::OnUpdate() {
    if (wanted_ && SquadCtrl::Instance)
        SquadCtrl::Instance->m_TopSquadListCtrl->OpenSquad(*std::exchange(wanted_, {}));
}

}  // namespace braxel
