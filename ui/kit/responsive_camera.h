#pragma once

#include "engine/render/camera.h"

namespace braxel {

// Sets the visible size of its object's camera, using the rule with the nearest aspect ratio:
//
//     <ResponsiveCamera><rule shape="1.33" size="4.6"/></ResponsiveCamera>
//
// No screen uses it yet.
class ResponsiveCamera : public engine::Component {
public:
    void OnCreate() override;

private:
    struct RatioReferenceConfig : Fields {
        float shape = Value("shape", 0.f);  // height / width
        float size = Value("size", 5.f);    // half the visible height
    };
    void OnResolutionChanged();

    engine::Records<RatioReferenceConfig> scalingReferenceConfigs = List("rule");
};

}  // namespace braxel
