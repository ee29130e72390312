#include "ui/kit/clock_ctrl.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/time_module_util.h"

namespace braxel {

namespace {

// The clock counts down to a real time, so it is correct even after it was hidden or no frames were running.
std::int64_t RealSeconds() {
    return std::llround(engine::Clock::Get().RealTime());
}

}  // namespace

REGISTER_COMPONENT(ClockCtrl);

void ClockCtrl::SetRemainTime(std::int64_t time) {
    m_ClockTime->SetText(TimeModuleUtil::SecondsToShortHMS(time));
    if (m_AlarmTime) {
        const bool isLastMinute = time <= 60;
        m_AlarmTime->SetActive(isLastMinute);
        m_ClockIcon->GetObject().SetActive(!isLastMinute);
        m_ClockArrow->GetObject().SetActive(!isLastMinute);
    }
    if (m_Time > 0 || !m_OnCountDownComplete) return;
    std::exchange(m_OnCountDownComplete, nullptr)();
}

void ClockCtrl::ManualUpdateRotate() {
    engine::Transform& arrow = m_ClockArrow->GetTransform();
    arrow.SetLocalRotation(arrow.LocalRotation() - engine::Vec3(0, 0, 30));
}

void ClockCtrl::SetClockTime(int time, std::function<void()> onComplete) {
    m_OnCountDownComplete = std::move(onComplete);
    m_Time = time > 0 ? RealSeconds() + time : 0;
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
        if (m_Time <= 0) continue;
        const std::int64_t left = std::max<std::int64_t>(m_Time - RealSeconds(), 0);
        if (left == 0) m_Time = 0;
        SetRemainTime(left);
        ManualUpdateRotate();
    }
}

}  // namespace braxel
