#include "economy/screens/results/hand_clash.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using engine::Ease;
using engine::Tween;
using engine::Vec3;

REGISTER_COMPONENT(HandClash);

void HandClash::Play(Hand self, Hand opponent, bool isLost) {
    Strike({*leftHand_, 1, 0.2f, isLost}, self);
    Strike({*rightHand_, -1, 0.13f, !isLost}, opponent);
}

void HandClash::Strike(const Side& side, const Hand& hand) {
    const auto sprite = UILoad::LoadRandomHandGesture(hand.skin, hand.phase, side.outward > 0);
    side.image.SetSprite(sprite);
    // Some pictures have a sleeve that comes from the side. It has to reach the edge of the screen.
    const bool comesFromSide = sprite && sprite->Name().starts_with("thumb");
    constexpr float kTilt = 6, kShift = 34;
    const float rest = comesFromSide ? 0 : kTilt;
    engine::Rect& rect = side.image.GetRect();
    if (comesFromSide) {
        const float edge = GetRect().Size().x / 2 / GetTransform().LocalScale().x;
        const float fromMiddle =
            std::max(std::abs(rect.AnchoredPosition().x), edge - rect.Size().x / 2) + kShift;
        rect.SetAnchoredPosition({-fromMiddle * side.outward, rect.AnchoredPosition().y});
        side.image.ContinueSleeve(side.outward > 0 ? HandImage::Edge::Left : HandImage::Edge::Right);
    }
    const auto turned = [&](float degrees) { return Vec3(0, 0, (rest + degrees) * side.outward); };
    rect.SetLocalRotation(turned(0));
    engine::Sequence(rect)
        .Append(Tween::Rotate(rect, turned(-2), 0.2f).SetEase(Ease::OutExpo))
        .Append(Tween::Rotate(rect, turned(30), 0.26f).SetEase(Ease::InOutCubic))
        .Append(Tween::Rotate(rect, turned(0), side.strikeSeconds).SetEase(Ease::OutExpo))
        .Append(Tween::ShakeRotation(rect, 0.2f, {{0, 0, 15}, 75}))
        .Call(this, [image = engine::Ref(&side.image), loses = side.loses, color = greyed_] {
            if (!image || !loses) return;
            image->SetMaterial(UILoad::GetUIGreyMaterial());
            image->SetColor(color);
        });
}

}  // namespace braxel
