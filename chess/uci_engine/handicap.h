// Makes the engine overlook and misjudge moves like a weaker player.
#pragma once

#include <cstdint>

#include "chess/uci_engine/position.h"

namespace uci_engine {

class Handicap {
public:
    static constexpr int weakestElo = 400;
    static constexpr int fullStrengthElo = 2850;

    // The seed determines which moves are overlooked and which positions are misjudged. With a smaller
    // `misjudgement` the player makes fewer odd quiet moves, and is a little stronger.
    Handicap(int elo, std::uint64_t seed, double misjudgement = 1);

    std::uint64_t NodeLimit() const { return nodeLimit_; }
    int Misjudgement(std::uint64_t positionKey) const;
    // Like people, it sees captures easily and quiet moves less well. Near the root it overlooks little.
    bool Overlooks(std::uint64_t positionKey, Move move, bool isCapture, int ply) const;

private:
    std::uint64_t seed_;
    std::uint64_t nodeLimit_;
    int misjudgement_;
    int overlookedPerMille_;
};

}  // namespace uci_engine
