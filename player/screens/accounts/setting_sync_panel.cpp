#include "player/screens/accounts/setting_sync_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/braxel.h"
#include "net/login/login_service.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_tip_panel.h"

namespace braxel {

REGISTER_COMPONENT(SettingSyncPanel);

void SettingSyncPanel::Offer() {
    if (!LoginService::HasOutsideAccounts()) {
        return UITipPanel::Say(
            "There are no accounts on this server. Your profile lives on this device only.");
    }
    PanelMgr::Instance().OpenPanel<SettingSyncPanel>("SettingSyncPanel")->SetSync();
}

void SettingSyncPanel::OnCreate() {
    m_GoogleBtn->onClick.Add(this, [this] {
        Braxel::LoginService().StartSyncWithGoogle();
        card_->Close();
    });
    m_AppleBtn->onClick.Add(this, [this] {
        Braxel::LoginService().StartSyncWithApple();
        card_->Close();
    });
}

void SettingSyncPanel::SetSync() {
    m_Sync->SetActive(true);
    m_Secure->SetActive(false);
}

void SettingSyncPanel::SetSecure() {
    m_Sync->SetActive(false);
    m_Secure->SetActive(true);
}

}  // namespace braxel
