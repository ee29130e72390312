#pragma once

#include "engine/anim/tween.h"
#include "engine/render/image.h"
#include "engine/scene/object.h"

namespace braxel {

// A bar with two layers: what was there before lies over what is there now, so that a step shows at its end.
class ItemProgressSlider : public engine::Component {
public:
    void SetValues(float gained, float current);   // after a step, and before it
    void SetValues(float current, bool unlocked);  // without one
    void GrowGained(float delay);                  // shows how the step was made

    // A step that can be bought; once it is, the front layer fills it.
    void SetOffer(float offered, float current, bool unlocked);
    void TakeOffer(float current, bool unlocked);

    // More than a skin's last phase needs has colours of its own.
    void SetFinished(bool finished) { finished_->SetActive(finished); }

protected:
    // Each is drawn long enough to be seen as something of its own.
    void ShowLayers(float gained, float current);

    engine::Ref<engine::Image> gainedSlider = Bind("gainedSlider");
    engine::Ref<engine::Image> currentSlider = Bind("currentSlider");
    engine::Ref<engine::Object> completedGlow = Bind("completedGlow");
    float gained_ = 0, current_ = 0;

private:
    engine::Ref<engine::Object> finished_ = BindOptional("finished");
    engine::Tween moving_;
};

}  // namespace braxel
