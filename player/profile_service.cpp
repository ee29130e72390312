#include "player/profile_service.h"

#include "engine/ui/click_listener.h"
#include "framework/audio/audio_mgr.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "player/profile_repository.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

namespace {

constexpr const char* kPanel = "ProfilePanel";
constexpr std::int64_t kNobody = -1;

// When the answer arrives, the panel may be closed and another one open.
void Show(const engine::Ref<IProfilePanel>& panel, std::int64_t uid) {
    panel->Init(uid);
    ProfileRepository::Instance().Get(
        uid,
        [panel](const ProfilePtr& profile) {
            if (panel) panel->RefreshContent(profile);
        },
        [panel, uid](protodata::Error error) {
            if (!panel) return;
            const bool isGone = error == protodata::CODE_64_ACCOUNT_IS_NULL;
            panel->ShowFailure(
                uid, isGone ? std::function<void()>() : [panel, uid] { Show(panel, uid); });
        });
}

}  // namespace

ProfileService& Braxel::ProfileService() {
    static braxel::ProfileService service;
    return service;
}

void ProfileService::ShowProfilePanel(std::int64_t uid) {
    PanelMgr& panels = PanelMgr::Instance();
    if (uid == kNobody || panels.IsActive<IProfilePanel>(kPanel)) return;
    const auto panel = panels.OpenPanel<IProfilePanel>(kPanel);
    Show(panel, uid);
}

void ProfileService::ShowSettings() {
    ShowProfilePanel(PlayerRepository::Instance().Get()->UID);
    PanelMgr::Instance().GetPanel<IProfilePanel>(kPanel)->PutSettingsFirst();
}

void ProfileService::OpenWith(engine::Object& head, std::int64_t uid) {
    auto& onClick = engine::ClickListener::Get(head).onClick;
    onClick.Clear();
    if (uid == kNobody) return;
    onClick.Add(&head, [this, uid](engine::PointerEvent&) {
        AudioMgr::Instance().PlayEffect("V3/v3_Small_Buttons");
        ShowProfilePanel(uid);
    });
}

void ProfileService::OpenWith(engine::Button& head, std::int64_t uid) {
    head.onClick.Clear();
    if (uid != kNobody) head.onClick.Add(&head, [this, uid] { ShowProfilePanel(uid); });
}

}  // namespace braxel
