#include "economy/screens/results/result_progress_slider.h"

#include <algorithm>

#include "engine/render/group.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(ResultProgressSlider);

void ResultProgressSlider::SetValues(float gained, float current) {
    gained_ = gained;
    current_ = current;
    gainedSlider->SetColor(gained < current ? lossColor_ : gainColor_);
    shownCurrent_ = current;
    ShowGained(std::max(gained, current));
}

void ResultProgressSlider::ShowGained(float value) {
    shownGained_ = value;
    ShowLayers(shownGained_, shownCurrent_);
}

void ResultProgressSlider::ShowCurrent(float value) {
    shownCurrent_ = value;
    ShowLayers(shownGained_, shownCurrent_);
}

void ResultProgressSlider::SetGlow(float share, engine::Color color) {
    constexpr float kOnBar = 0.35f;
    for (const auto& rim : rims_) rim->SetColor({color.r, color.g, color.b, rim->Alpha()});
    completedGlow->SetActive(share > 0);
    completedGlow->Get<engine::Group>()->alpha = share;
    if (const auto& material = currentSlider->OwnMaterial())
        material->SetFloat("_GlowAmount", share * kOnBar);
}

}  // namespace braxel
