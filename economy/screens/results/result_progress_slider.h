#pragma once

#include "economy/screens/rewards/item_progress_slider.h"

namespace braxel {

// A progress bar for a league. Its back layer shows a loss in another colour.
class ResultProgressSlider : public ItemProgressSlider {
public:
    void SetValues(float gained, float current);
    float GainedValue() const { return gained_; }
    float CurrentValue() const { return current_; }

    // Shows an intermediate value during an animation.
    void ShowGained(float value);
    void ShowCurrent(float value);
    void SetGlow(float share, engine::Color color);  // lights up the bar and its surroundings

private:
    engine::Refs<engine::Image> rims_ = BindAll("rims");
    engine::Color gainColor_ = Value("gainColor", engine::kWhite);
    engine::Color lossColor_ = Value("lossColor", engine::kWhite);
    float shownGained_ = 0, shownCurrent_ = 0;
};

}  // namespace braxel
