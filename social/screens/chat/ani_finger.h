#pragma once

#include "engine/render/image.h"
#include "protocol/constant.pb.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// The picture of a hand in rock, paper, scissors, seen from the palm or from the back.
HandGestureType GestureOf(protodata::HandType hand, bool fromPalm);

// A hand that plays: it shakes through all three and ends on the one played, or goes on for an open
// challenge.
class AniFinger : public engine::Component {
public:
    struct Hand {
        protodata::HandType handType = protodata::RAND;  // RAND: not yet known
        int handID = 0, phase = 0;
    };

    // Hands at the right show their palm, losers are grey.
    void Play(const Hand& hand, bool isRight, bool hasLost = false);

private:
    engine::Routine Shake(Hand hand, bool isRight);

    engine::Ref<engine::Image> img = Bind(".");
    engine::RoutineHandle cor_ani;
};

}  // namespace braxel
