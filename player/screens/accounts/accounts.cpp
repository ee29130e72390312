#include "player/screens/accounts/accounts.h"

#include "net/net_panels.h"
#include "player/error_messages.h"
#include "player/screens/accounts/loading_exist_profile_panel.h"
#include "player/screens/accounts/profile_open_panel.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

void StartAccounts() {
    NetPanels& panels = NetPanels::Get();
    panels.openSignIn = [](SignOutCause cause) {
        for (const char* open : {"ProfileOpenPanel", "SignInPanel"}) {
            if (PanelMgr::Instance().HasPanel(open)) return;
        }
        PanelMgr::Instance().OpenPanel<ProfileOpenPanel>("ProfileOpenPanel")->Explain(cause);
    };
    panels.openExistingProfile = [](const OutsideAccount& account, const protodata::UserData& profile) {
        PanelMgr::Instance()
            .OpenPanel<LoadingExistProfilePanel>("LoadingExistProfilePanel")
            ->SetToken(account, profile);
    };
    panels.showError = &ShowError;
}

}  // namespace braxel
