#pragma once

#include <optional>

#include "engine/render/image.h"
#include "protocol/constant.pb.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// Returns the picture of a hand in rock, paper, scissors, seen from the palm or from the back.
HandGestureType GestureOf(protodata::HandType hand, bool fromPalm);

// An animated hand for rock, paper, scissors. It shows all three gestures and ends with the chosen one. For
// an open challenge it continues. The animation restarts whenever it is shown.
class AniFinger : public engine::Component {
public:
    struct Hand {
        protodata::HandType handType = protodata::RAND;  // RAND if not known yet
        int handID = 0, phase = 0;
    };

    // Hands on the right show their palm.
    void Play(const Hand& hand, bool isRight);
    bool Rests() const { return !cor_ani.IsRunning(); }
    void Dim(bool isDimmed);

    void OnShow() override;

private:
    engine::Routine Shake();

    engine::Ref<engine::Image> img = Bind(".");
    std::optional<Hand> hand_;
    bool isRight_ = false;
    engine::RoutineHandle cor_ani;
};

}  // namespace braxel
