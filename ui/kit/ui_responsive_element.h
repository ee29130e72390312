#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace braxel {

// Adapts the scale, size or position of its object to the aspect ratio: with rules for certain ratios or,
// without rules, in proportion to the screen's height. If no rule matches, the authored values apply.
//
//     <UIResponsiveElement minimumScale="0.8" maximumScale="1.1"/>
//     <UIResponsiveElement>
//       <rule shapes="1.33 1.5" scale="0.85" anchoredPosition="0 40"/>
//     </UIResponsiveElement>
class UIResponsiveElement : public engine::Component {
public:
    void OnCreate() override;

private:
    struct RatioReferenceConfig : Fields {
        std::vector<float> ratioReferences = Value("shapes", std::vector<float>());  // height / width
        float scale = Value("scale", 0.f);                                           // 0 for no change
        std::string anchoredPosition = Value("anchoredPosition", "");
        std::string size = Value("size", "");

        bool Fits(float ratio) const;
    };

    // The state of the object before the first rule changed it.
    struct Before {
        engine::Vec3 scale;
        engine::Vec2 size, anchoredPosition;
    };

    void OnResolutionChanged();
    void Apply(const RatioReferenceConfig& rule);
    void Restore();
    void SetScale(engine::Vec3 scale);

    engine::Records<RatioReferenceConfig> ratioReferenceConfigs = List("rule");
    float minimumScale = Value("minimumScale", 0.f);
    float maximumScale = Value("maximumScale", 10.f);
    engine::Vec3 _startingScale{1, 1, 1};
    const RatioReferenceConfig* applied_ = nullptr;
    Before before_;
};

}  // namespace braxel
