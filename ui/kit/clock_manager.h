#pragma once

#include <array>
#include <cstdint>

#include "engine/text/label.h"
#include "ui/animation/ui_animated_element.h"
#include "ui/kit/clock_animation_utility.h"

namespace braxel {

// Four rolling digits: days and hours, hours and minutes, or minutes and seconds. The last minute is red, and
// the clock shakes when it runs out. Its owner sets the time every second.
class ClockManager : public engine::Component {
public:
    using ColorType = ClockAnimationUtility::NumberColorType;

    // `spinsWhenRaised` makes the digits spin when the time increases.
    void SetRemainingTime(std::int64_t time, bool spinsWhenRaised = false);
    void SetColor(ColorType colorType);
    engine::Color Color(ColorType colorType) const;
    void PlayFastAnimation(float baseDelay);  // all digits spin, and the last one spins longest
    // Shakes any clock whose time has run out. `scale` is its own scale.
    static void Shake(engine::Component& clock, float scale = 1);

private:
    engine::Routine Spin(float baseDelay);
    engine::Routine SetPair(std::size_t first, std::array<int, 4> numbers, bool instantly);
    void ShowUnits();

    engine::Refs<ClockAnimationUtility> clockDigits = BindAll("clockDigits");
    engine::Ref<engine::Label> separatorTMP = Bind("separatorTMP");
    // The names of the units below the digits. Minutes and seconds have no names, so their digits are centred
    // and may be larger.
    engine::Ref<engine::Label> leftLabelTMP = BindOptional("leftLabelTMP");
    engine::Ref<engine::Label> rightLabelTMP = BindOptional("rightLabelTMP");
    engine::Color currentColor = Value("currentColor", engine::kWhite);
    engine::Color nextColor = Value("nextColor", engine::Color(0.59f, 0.62f, 0.66f, 1));
    engine::Color warningColor = Value("warningColor", engine::Color(0.9f, 0.15f, 0.24f, 1));
    float aloneScale = Value("aloneScale", 1.f);
    float scale_ = 1;
    std::int64_t _lastTime = 0;
    engine::RoutineHandle _leftDigitsSetNumberCoroutine, _rightDigitsSetNumberCoroutine;
    int _groupsOfDigitsSet = 0;
};

}  // namespace braxel
