#include "player/screens/accounts/delete_account_panel.h"

#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "framework/time_mgr.h"
#include "player/player_repository.h"
#include "player/player_service.h"

namespace braxel {

REGISTER_COMPONENT(DeleteAccountPanel);

void DeleteAccountPanel::OnStart() {
    m_ConfirmBtn->onClick.Add(this, &DeleteAccountPanel::OnConfirmBtn);
}

void DeleteAccountPanel::OnShow() {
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
    panel_->Close();
    Braxel::PlayerService().CancelDeleteAccount();
}

}  // namespace braxel
