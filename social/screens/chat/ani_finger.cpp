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

void AniFinger::Play(const Hand& hand, bool isRight, bool hasLost) {
    img->SetMaterial(hasLost ? UILoad::GetUIGreyMaterial() : nullptr);
    cor_ani.Stop();
    cor_ani = StartRoutine(Shake(hand, isRight));
}

engine::Routine AniFinger::Shake(Hand hand, bool isRight) {
    constexpr float kStep = 0.3f;
    constexpr HandType kOrder[] = {STONE, SCISSORS, CLOTH};
    const auto show = [&](HandType type) {
        img->SetSprite(UILoad::LoadHand(hand.handID, hand.phase, GestureOf(type, isRight)));
    };
    do {
        for (const HandType type : kOrder) {
            show(type);
            co_await engine::Seconds{kStep};
        }
    } while (hand.handType == RAND);
    show(hand.handType);
}

}  // namespace braxel
