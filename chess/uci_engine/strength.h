#pragma once

#include <cstdint>

namespace uci_engine {

// How well a simulated player chooses moves.
struct Strength {
    static constexpr int kWeakest = 400, kStrongest = 2850;  // ratings

    // Returns how skilful a player of this rating is: from 0 for random moves to 5 for the whole engine.
    static double SkillOf(float rating);
    explicit Strength(double skill);

    // How much the player cares about what they notice. At 0 they make any move.
    double care;
    // How much they also care about whether the position gets better.
    double judgement;
    // How many positions the player considers; 0 for those who don't look ahead.
    std::uint64_t nodes = 0;
    // How much the move that they find by looking ahead attracts them.
    double trust = 0;
};

}  // namespace uci_engine
