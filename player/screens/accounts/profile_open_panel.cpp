#include "player/screens/accounts/profile_open_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "net/login/login_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(ProfileOpenPanel);

void ProfileOpenPanel::OnCreate() {
    m_CancelBtn->onClick.Add(this, [this] { card_->AskToClose(); });
    card_->onCloseAsked.Add(this, [this] {
        card_->Close();
        Braxel::LocalSaveService().LoseCurrentUseLogin();
        if (Braxel::LocalSaveService().HasLostAccount()) {
            PanelMgr::Instance().OpenPanel("SignInPanel");
        } else {
            Braxel::LoginService().Relogin();
        }
    });
}

}  // namespace braxel
