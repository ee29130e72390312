#pragma once

#include "engine/render/graphic.h"
#include "engine/scene/component_types.h"

namespace braxel {

// Blends the colour of some images while an animation clip moves `lerpValue` from 0 to 1.
// No screen uses it yet.
class LockAnimationCtrl : public engine::Component {
public:
    static void Describe(engine::Members<LockAnimationCtrl>& members) {
        members.Number("lerpValue", &LockAnimationCtrl::lerpValue);
    }
    void OnUpdate() override;

private:
    engine::Color colorA = Value("colorA", engine::kWhite);
    engine::Color colorB = Value("colorB", engine::kWhite);
    engine::Refs<engine::Graphic> targetImages = BindAll("targetImages");
    float lerpValue = 0;
};

}  // namespace braxel
