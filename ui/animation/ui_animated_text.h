#pragma once

#include "engine/scene/component_types.h"
#include "engine/text/label.h"

namespace braxel {

// Counts up to a number while an animation clip moves `currentValueNormalized` from 0 to 1.
class UIAnimatedText : public engine::Component {
public:
    void SetTargetValue(float targetValue, const std::string& valueModifier = {});  // a prefix such as "+"
    void SetTargetValue(const std::string& text);                                   // no counting

    static void Describe(engine::Members<UIAnimatedText>& members) {
        members.Number("currentValueNormalized", &UIAnimatedText::currentValueNormalized);
    }
    void OnUpdate() override;

private:
    engine::Ref<engine::Label> targetTMP = Bind("targetTMP");
    engine::Ref<engine::Label> additionalTMP = BindOptional("additionalTMP");  // shows the same text
    float shakeDuration = Value("shakeDuration", 0.2f);
    float shakeStrength = Value("shakeStrength", 8.f);
    int shakeVibrato = Value("shakeVibrato", 10);
    float currentValueNormalized = 0;
    float _lastValueNormalized = 0;
    std::string _valueModifier;
    float _targetValue = 0;
    bool _animating = false;
};

}  // namespace braxel
