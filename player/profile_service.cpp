#include "player/profile_service.h"

#include "framework/braxel.h"
#include "player/profile_repository.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

ProfileService& Braxel::ProfileService() {
    static braxel::ProfileService service;
    return service;
}

void ProfileService::ShowProfilePanel(std::int64_t uid) {
    constexpr const char* kPanel = "ProfilePanel";
    constexpr std::int64_t kNobody = -1;
    PanelMgr& panels = PanelMgr::Instance();
    if (uid == kNobody || panels.IsActive<IProfilePanel>(kPanel)) return;
    const auto panel = panels.OpenPanel<IProfilePanel>(kPanel);
    panel->Init(uid);
    // By the time of the answer the panel may be closed and another one open, or show somebody else.
    ProfileRepository::Instance().Get(uid, [panel](const ProfilePtr& profile) {
        if (panel) panel->RefreshContent(profile);
    });
}

}  // namespace braxel
