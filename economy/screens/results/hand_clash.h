#pragma once

#include "ui/kit/hand_image.h"

namespace braxel {

// The hands of both players hit each other, and the loser's turns grey.
class HandClash : public engine::Component {
public:
    struct Hand {
        int skin, phase;
    };

    // After a draw the opponent counts as the loser.
    void Play(Hand self, Hand opponent, bool isLost);

private:
    struct Side {
        HandImage& image;
        float outward;  // 1 turns it to the left
        float strikeSeconds;
        bool loses;
    };
    void Strike(const Side& side, const Hand& hand);

    engine::Ref<HandImage> leftHand_ = Bind("LeftHand");  // the player's
    engine::Ref<HandImage> rightHand_ = Bind("RightHand");
    engine::Color greyed_ = Value("greyed", engine::kWhite);
};

}  // namespace braxel
