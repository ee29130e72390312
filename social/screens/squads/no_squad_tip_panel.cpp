#include "social/screens/squads/no_squad_tip_panel.h"

#include "engine/scene/component_types.h"
#include "framework/scenes/scene_mgr.h"
#include "social/squads/squad_dialogs.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(NoSquadTipPanel);

void NoSquadTipPanel::OnCreate() {
    m_CancelBtn->onClick.Add(this, [this] { card_->Close(); });
    m_JoinBtn->onClick.Add(this, &NoSquadTipPanel::OnJoinBtn);
}

void NoSquadTipPanel::OnJoinBtn() {
    card_->Close([] {
        if (SceneMgr::Instance().CurSceneType() == ESceneType::GAME) {
            SceneMgr::Instance().EntryScene(ESceneType::LOBBY, SceneLobbyParam(true));
        }
        if (const auto tab = PanelMgr::Instance().GetPanel<ISquadTab>("LobbyPanel")) tab->OpenFreeSlot();
    });
}

}  // namespace braxel
