#include "player/screens/accounts/setting_add_account_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "net/login/login_service.h"

namespace braxel {

REGISTER_COMPONENT(SettingAddAccountPanel);

void SettingAddAccountPanel::OnCreate() {
    m_GoogleBtn->onClick.Add(this, [this] {
        Braxel::LoginService().StartGoogleLogin();
        card_->Close();
    });
    m_AppleBtn->onClick.Add(this, [this] {
        Braxel::LoginService().StartAppleLogin();
        card_->Close();
    });
}

}  // namespace braxel
