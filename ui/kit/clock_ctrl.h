#pragma once

#include <cstdint>
#include <functional>

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"

namespace braxel {

// A small clock with the remaining time beside it. After SetClockTime it counts by itself; otherwise call
// SetRemainTime and ManualUpdateRotate every second.
class ClockCtrl : public engine::Component {
public:
    void SetRemainTime(std::int64_t time);
    void ManualUpdateRotate();
    void SetClockTime(int time, std::function<void()> onComplete);
    void SetEnable(bool enabled);  // dark if enabled, otherwise pale

    void OnShow() override;

private:
    engine::Routine Count();

    engine::Ref<engine::Image> m_ClockArrow = Bind("m_ClockArrow");
    engine::Ref<engine::Label> m_ClockTime = Bind("m_ClockTime");
    engine::Ref<engine::Image> m_ClockIcon = Bind("m_ClockIcon");
    engine::Ref<engine::Object> m_AlarmTime =
        BindOptional("m_AlarmTime");  // replaces the clock in the last minute
    std::int64_t m_Time = 0;
    std::function<void()> m_OnCountDownComplete;
};

}  // namespace braxel
