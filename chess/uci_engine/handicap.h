// Makes the engine overlook and misjudge moves like a weaker player.
#pragma once

#include <cstdint>

#include "chess/uci_engine/position.h"

namespace uci_engine {

// Weak players don't see far enough to understand why they should castle, but they follow it as a rule.
// Returns how many steps towards a safe king the player to move at `root` has made since then. It is negative
// for steps back, and always 0 in the endgame. Without the right to castle, only leaving the corner counts,
// unless the king takes something.
int StepsToSafety(const Position& root, const Position& position);

class Handicap {
public:
    static constexpr int weakestElo = 400;
    static constexpr int fullStrengthElo = 2850;

    // The seed determines which moves are overlooked and which positions are misjudged. With a smaller
    // `misjudgement` the player makes fewer odd quiet moves, and is a little stronger.
    Handicap(int elo, std::uint64_t seed, double misjudgement = 1);

    std::uint64_t NodeLimit() const { return nodeLimit_; }
    // Returns by how much the player to move at `root` misjudges a later position.
    int Misjudgement(const Position& root, const Position& position) const;
    // Like people, it sees captures easily and quiet moves less well. Near the root it overlooks little.
    bool Overlooks(std::uint64_t positionKey, Move move, bool isCapture, int ply) const;

private:
    std::uint64_t seed_;
    std::uint64_t nodeLimit_;
    int misjudgement_;
    int overlookedPerMille_;
};

}  // namespace uci_engine
