#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"

namespace braxel {

// A bar with two layers: what was there before lies over what is there now, so that a step shows at its end.
class ItemProgressSlider : public engine::Component {
public:
    void SetValues(float gained, float current);   // after a step, and before it
    void SetValues(float current, bool unlocked);  // without one
    void GrowGained(float delay);                  // shows how the step was made

protected:
    // Each is drawn long enough to be seen as something of its own.
    void ShowLayers(float gained, float current);

    engine::Ref<engine::Image> gainedSlider = Bind("gainedSlider");
    engine::Ref<engine::Image> currentSlider = Bind("currentSlider");
    engine::Ref<engine::Object> completedGlow = Bind("completedGlow");
    float gained_ = 0, current_ = 0;
};

}  // namespace braxel
