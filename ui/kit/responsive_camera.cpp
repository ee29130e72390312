#include "ui/kit/responsive_camera.h"

#include <algorithm>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/core/log.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::Screen;

REGISTER_COMPONENT(ResponsiveCamera);

void ResponsiveCamera::OnCreate() {
    Screen::Get().onResized.Add(this, &ResponsiveCamera::OnResolutionChanged);
    OnResolutionChanged();
}

void ResponsiveCamera::OnResolutionChanged() {
    const float shape = Screen::Get().Height() / Screen::kWidth;
    const auto rule = std::ranges::min_element(
        scalingReferenceConfigs, {}, [&](const auto& config) { return std::abs(shape - config.shape); });
    if (rule == scalingReferenceConfigs.end()) return;
    engine::log::Debug("#UIResponsiveElement# Resolution changed, new camera size: {}", rule->size);
    GetObject().Get<engine::Camera>()->SetSize(rule->size);
}

}  // namespace braxel
