#include "ui/animation/ui_animated_text.h"

#include "engine/anim/tween.h"

namespace braxel {

REGISTER_COMPONENT(UIAnimatedText);

void UIAnimatedText::SetTargetValue(float targetValue, const std::string& valueModifier) {
    _targetValue = targetValue;
    _valueModifier = valueModifier;
    _animating = true;
    currentValueNormalized = 0;
    OnUpdate();
}

void UIAnimatedText::SetTargetValue(const std::string& text) {
    _animating = false;
    targetTMP->SetText(text);
}

void UIAnimatedText::OnUpdate() {
    if (!_animating) return;
    const std::string text =
        _valueModifier + std::to_string(static_cast<long>(currentValueNormalized * _targetValue));
    targetTMP->SetText(text);
    if (additionalTMP) additionalTMP->SetText(text);
    if (_lastValueNormalized < 1 && currentValueNormalized == 1) {
        engine::Tween::ShakePosition(targetTMP, shakeDuration,
                                     {{shakeStrength, shakeStrength, 0}, shakeVibrato});
    }
    _lastValueNormalized = currentValueNormalized;
}

}  // namespace braxel
