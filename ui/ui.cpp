#include "ui/ui.h"

#include "engine/platform/choice_card.h"
#include "framework/audio/audio_mgr.h"
#include "framework/boot/app_root.h"
#include "framework/braxel.h"
#include "framework/local_player.h"
#include "net/login/login_service.h"
#include "net/net_panels.h"
#include "ui/panels/disconnect_panel.h"
#include "ui/panels/game_update_panel.h"
#include "ui/panels/loading_panel.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/single_confirm_panel.h"

namespace braxel {
namespace {

void OpenLoading() {
    PanelMgr::Instance().OpenPanel<LoadingPanel>("LoadingPanel", PanelLayer::Tutorial)->Restart();
}

// Wraps a callback so that it does nothing unless the loading panel is open.
template <class Use>
auto OnLoading(Use use) {
    return [use](auto... values) {
        if (const auto panel = PanelMgr::Instance().GetPanel<LoadingPanel>("LoadingPanel")) {
            use(*panel, values...);
        }
    };
}

auto Close(const char* name) {
    return [name] { PanelMgr::Instance().ClosePanel(name); };
}

auto OpenMaintenance(PanelLayer layer) {
    return [layer](std::int64_t end) {
        PanelMgr::Instance().OpenPanel<GameUpdatePanel>("GameUpdatePanel", layer)->SetTime(end);
    };
}

}  // namespace

void StartUI() {
    engine::playChoiceSound = [] { AudioMgr::Instance().PlayEffect("V2/v2_Buttons_Big"); };
    AppRoot::steps.openLoadingPanel = &OpenLoading;

    NetPanels& panels = NetPanels::Get();
    panels.openDisconnect = [] {
        if (PanelMgr::Instance().HasPanel("DisconnectPanel")) return;
        PanelMgr::Instance().OpenPanel<DisconnectPanel>("DisconnectPanel", PanelLayer::Tutorial)->onRelogin =
            [] { Braxel::LoginService().Relogin(); };
    };
    panels.closeDisconnect = Close("DisconnectPanel");

    panels.startLoading = &OpenLoading;
    panels.setLoadingProgress = OnLoading([](LoadingPanel& panel, float p) { panel.SetProgress(p); });
    panels.showPlayerCount =
        OnLoading([](LoadingPanel& panel) { panel.SetPlayer(LocalPlayer::Get().playersOnline); });
    panels.closeLoading = Close("LoadingPanel");

    panels.openMaintenance = OpenMaintenance(PanelLayer::Tutorial);
    panels.announceMaintenance = OpenMaintenance(PanelLayer::Panel);
    panels.openSingleConfirm = [](const std::string& text, const std::string& button, auto confirm) {
        PanelMgr::Instance()
            .OpenPanel<SingleConfirmPanel>("SingleConfirmPanel", PanelLayer::Tutorial)
            ->SetInfo(text, button, std::move(confirm));
    };
}

}  // namespace braxel
