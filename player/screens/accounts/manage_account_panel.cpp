#include "player/screens/accounts/manage_account_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_service.h"
#include "player/system_setting_service.h"
#include "social/screens/squads/squad_sure_two_panel.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(ManageAccountPanel);

void ManageAccountPanel::OnCreate() {
    m_ReportIssue->onClick.Add(this, &ManageAccountPanel::OnReportIssue);
    m_DisableAccount->onClick.Add(this, &ManageAccountPanel::OnDisableAccount);
    m_DeleteAccount->onClick.Add(this, &ManageAccountPanel::OnDeleteAccount);
}

void ManageAccountPanel::OnReportIssue() {
    Braxel::PlayerService().SendEmail();
    card_->Close();
}

void ManageAccountPanel::OnDisableAccount() {
    card_->Close();
    Braxel::SystemSettingService().SetSystemNotification(false);
}

void ManageAccountPanel::OnDeleteAccount() {
    card_->Close();
    PanelMgr::Instance()
        .OpenPanel<SquadSureTwoPanel>("SquadSureTwoPanel")
        ->SetInfo("Your account will be deleted forever, foooreeeveeerrrr...",
                  "I understand and want to delete my account", "Delete", [](bool isSure) {
                      if (isSure) Braxel::PlayerService().DeleteAccount();
                  });
}

}  // namespace braxel
