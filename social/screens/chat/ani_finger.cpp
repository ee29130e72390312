#include "social/screens/chat/ani_finger.h"

#include "engine/scene/component_types.h"

namespace braxel {

using namespace protodata;

REGISTER_COMPONENT(AniFinger);

HandGestureType GestureOf(HandType hand, bool fromPalm) {
    switch (hand) {
        case SCISSORS:
            return fromPalm ? HandGestureType::Scissors_Palm : HandGestureType::Scissors_Back;
        case CLOTH:
            return fromPalm ? HandGestureType::Paper_Palm : HandGestureType::Paper_Back;
        default:
            return fromPalm ? HandGestureType::Rock_Palm : HandGestureType::Rock_Back;
    }
}

void AniFinger::Play(const Hand& hand, bool isRight) {
    hand_ = hand;
    isRight_ = isRight;
    OnShow();
}

void AniFinger::OnShow() {
    cor_ani.Stop();
    if (hand_) cor_ani = StartRoutine(Shake());
}

void AniFinger::Dim(bool isDimmed) {
    img->SetMaterial(isDimmed ? UILoad::GetUIGreyMaterial() : nullptr);
}

engine::Routine AniFinger::Shake() {
    constexpr float kStep = 0.3f;
    constexpr HandType kOrder[] = {STONE, SCISSORS, CLOTH};
    const auto show = [this](HandType type) {
        img->SetSprite(UILoad::LoadHand(hand_->handID, hand_->phase, GestureOf(type, isRight_)));
    };
    do {
        for (const HandType type : kOrder) {
            show(type);
            co_await engine::Seconds{kStep};
        }
    } while (hand_->handType == RAND);
    show(hand_->handType);
}

}  // namespace braxel
