#include "player/screens/accounts/delete_account_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "framework/time_mgr.h"
#include "player/player_repository.h"
#include "player/player_service.h"
#include "ui/panels/panel_anim_util.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(DeleteAccountPanel);

void DeleteAccountPanel::OnStart() {
    constexpr float kSeconds = 0.2f;
    m_GreyBack->SetColor({0, 0, 0, 0});
    engine::Tween::Fade(m_GreyBack, PanelAnimUtil::kDim, kSeconds);
    notice_->alpha = 0;
    engine::Tween::Fade(notice_, 1, kSeconds);
    m_ConfirmBtn->onClick.Add(this, &DeleteAccountPanel::OnConfirmBtn);
    StartRoutine(CountDown());
}

engine::Routine DeleteAccountPanel::CountDown() {
    for (;;) {
        const std::int64_t end = PlayerRepository::Instance().Get()->DeleteAccountCountDown;
        m_Clock->SetColor(ClockManager::ColorType::Current);
        m_Clock->SetRemainingTime(TimeMgr::Instance().GetOffestSeconds(end));
        co_await engine::Seconds{1};
    }
}

void DeleteAccountPanel::OnConfirmBtn() {
    PanelMgr::Instance().ClosePanel(GetObject());
    Braxel::PlayerService().CancelDeleteAccount();
}

}  // namespace braxel
