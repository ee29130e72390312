#include "player/screens/accounts/profile_open_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(ProfileOpenPanel);

void ProfileOpenPanel::OnCreate() {
    const LoginEntity* login = Braxel::LocalSaveService().GetCurrentUseLogin();
    const bool hasAccount =
        login && (login->m_Channel == protodata::GOOGLE || login->m_Channel == protodata::APPLE);
    m_CancelBtn->onClick.Add(this, [this] { card_->AskToClose(); });
    card_->onCloseAsked.Add(this, [this, hasAccount] {
        card_->Close();
        Braxel::LocalSaveService().DeleteCurrentUseLogin();
        if (hasAccount) {
            PanelMgr::Instance().OpenPanel("SignInPanel");
        } else {
            Braxel::LoginService().Relogin();
        }
    });
}

}  // namespace braxel
