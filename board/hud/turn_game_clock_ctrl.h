#pragma once

#include <array>

#include "engine/text/label.h"
#include "ui/kit/flip_base.h"

namespace braxel {

// A player's remaining time on a split-flap display, with the names of the units below both pairs of digits.
// No screen uses it yet; games show LiveGameClockCtrl.
class TurnGameClockCtrl : public engine::Component {
public:
    void SetRemainTime(int seconds);
    void SetEnable(bool enabled);  // also colours the last minute, so call it after SetRemainTime
    void StartAnim();              // the digits spin before they show the time

private:
    engine::Routine Spin();
    void ShowTime();

    std::array<engine::Ref<FlipBase>, 4> digits_{Bind("m_FirstDigit"), Bind("m_SecondDigit"),
                                                 Bind("m_ThirdDigit"), Bind("m_FourDigit")};
    engine::Ref<engine::Label> m_Colon = Bind("m_Colon");
    engine::Ref<engine::Label> m_FirstText = Bind("m_FirstText");
    engine::Ref<engine::Label> m_SecondText = Bind("m_SecondText");
    engine::Color m_WarningColor = Value("m_WarningColor", engine::Color(229, 38, 61, 255) / 255.f);
    engine::Color m_EnableColor = Value("m_EnableColor", engine::Color(246, 169, 18, 255) / 255.f);
    engine::Color m_DisableColor = Value("m_DisableColor", engine::Color(135, 144, 166, 255) / 255.f);
    int m_LastTime = 0;
    bool m_IsInStartAnim = false;
};

}  // namespace braxel
