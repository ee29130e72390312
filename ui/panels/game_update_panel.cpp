#include "ui/panels/game_update_panel.h"

#include "engine/app/app.h"
#include "engine/core/clock.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(GameUpdatePanel);

void GameUpdatePanel::SetTime(std::int64_t time) {
    end_ = time;
    ShowTime();
}

void GameUpdatePanel::ShowTime() {
    const auto now =
        std::chrono::duration_cast<std::chrono::seconds>(engine::Clock::Get().Now().time_since_epoch());
    m_Clock->SetRemainingTime(end_ - now.count());
}

void GameUpdatePanel::OnStart() {
    m_CloseBtn->onClick.Add(this, [] { engine::App::Get().Quit(); });
    m_Clock->SetColor(ClockManager::ColorType::Current);
    StartRoutine([this]() -> engine::Routine {
        for (;;) {
            ShowTime();
            co_await engine::Seconds{1};
        }
    });
}

}  // namespace braxel
