#include "ui/animation/ui_animated_idle_element.h"

#include <cmath>
#include <numbers>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

using engine::Vec2;

REGISTER_COMPONENT(UIAnimatedIdleElement);

void UIAnimatedIdleElement::OnStart() {
    const auto phase = [this] {
        const float turns =
            overrideStartingRandomValue < 0 ? engine::Random::Get().Real(0, 1) : overrideStartingRandomValue;
        return turns * 2 * std::numbers::pi_v<float>;
    };
    phases_.x = phase();
    phases_.y = phase();
    _startingPosition =
        GetObject().HasRect() ? GetRect().AnchoredPosition() : Vec2(GetTransform().LocalPosition());
}

void UIAnimatedIdleElement::OnUpdate() {
    if (amount == 0) return;
    const Vec2 place =
        _startingPosition + positionMaxOffset * amount * Vec2(std::sin(phases_.x), std::sin(phases_.y));
    if (GetObject().HasRect()) {
        GetRect().SetAnchoredPosition(place);
    } else {
        GetTransform().SetLocalPosition({place, 0});
    }
    phases_ += Vec2(horizontalNoiseSpeed, verticalNoiseSpeed) * engine::Clock::Get().FrameTime();
}

}  // namespace braxel
