#include "player/screens/accounts/setting_logout_panel.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "net/login/local_save_service.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(SettingLogoutPanel);

void SettingLogoutPanel::SetToken(std::int64_t token) {
    const LoginEntity* login = Braxel::LocalSaveService().GetLogin(token);
    if (!login) return PanelMgr::Instance().ClosePanel(GetObject());
    question_->Ask(engine::Format("Log out {0}?", login->m_Nickname), "You can sign in again at any time.",
                   "Log out", [token] { Braxel::LocalSaveService().RemoveLogin(token); });
}

}  // namespace braxel
