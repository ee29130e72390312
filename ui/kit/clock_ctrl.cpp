#include "ui/kit/clock_ctrl.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/time_module_util.h"

namespace braxel {

REGISTER_COMPONENT(ClockCtrl);

void ClockCtrl::SetRemainTime(std::int64_t time) {
    m_ClockTime->SetText(TimeModuleUtil::SecondsToShortHMS(time));
    if (m_AlarmTime) {
        const bool isLastMinute = time <= 60;
        m_AlarmTime->SetActive(isLastMinute);
        m_ClockIcon->GetObject().SetActive(!isLastMinute);
        m_ClockArrow->GetObject().SetActive(!isLastMinute);
    }
    if (end_ || !m_OnCountDownComplete) return;
    std::exchange(m_OnCountDownComplete, nullptr)();
}

void ClockCtrl::ManualUpdateRotate() {
    engine::Transform& arrow = m_ClockArrow->GetTransform();
    arrow.SetLocalRotation(arrow.LocalRotation() - engine::Vec3(0, 0, 30));
}

void ClockCtrl::SetClockTime(int time, std::function<void()> onComplete) {
    m_OnCountDownComplete = std::move(onComplete);
    end_.reset();
    if (time > 0) end_ = engine::Clock::Get().RealTime() + time;
    SetRemainTime(time);
}

void ClockCtrl::SetEnable(bool enabled) {
    const engine::Color color = enabled ? engine::Color(49, 56, 66, 255) : engine::Color(150, 158, 168, 255);
    m_ClockArrow->SetColor(color / 255.f);
    m_ClockIcon->SetColor(color / 255.f);
    m_ClockTime->SetColor(color / 255.f);
}

void ClockCtrl::OnShow() {
    StartRoutine(Count());
}

engine::Routine ClockCtrl::Count() {
    for (;;) {
        co_await engine::Seconds{1};
        if (!end_) continue;
        const double left = std::ceil(*end_ - engine::Clock::Get().RealTime() - engine::kTimeTolerance);
        if (left <= 0) end_.reset();
        SetRemainTime(std::max<std::int64_t>(static_cast<std::int64_t>(left), 0));
        ManualUpdateRotate();
    }
}

}  // namespace braxel
