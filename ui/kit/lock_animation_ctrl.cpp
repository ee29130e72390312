#include "ui/kit/lock_animation_ctrl.h"

#include <algorithm>

namespace braxel {

REGISTER_COMPONENT(LockAnimationCtrl);

void LockAnimationCtrl::OnUpdate() {
    const engine::Color color = colorA + (colorB - colorA) * std::clamp(lerpValue, 0.f, 1.f);
    for (const auto& image : targetImages) image->SetColor(color);
}

}  // namespace braxel
