#include "chess/uci_engine/handicap.h"

#include <algorithm>
#include <cmath>

namespace uci_engine {

Handicap::Handicap(int elo, std::uint64_t seed, double misjudgement) : seed_(seed) {
    elo = std::clamp(elo, weakestElo, fullStrengthElo);
    const double weakness = double(fullStrengthElo - elo) / (fullStrengthElo - weakestElo);
    nodeLimit_ = std::uint64_t(1500000 * std::pow(10, -4.6 * weakness));
    misjudgement_ = int(220 * misjudgement * weakness * weakness);
    overlookedPerMille_ = int(450 * weakness * weakness);
}

int Handicap::Misjudgement(std::uint64_t positionKey) const {
    // The sum of two random numbers, so that small errors are common and large ones rare.
    const std::uint64_t bits = Mix(positionKey ^ seed_);
    const int range = 2 * misjudgement_ + 1;
    return int((bits & 0xffffffff) % range + (bits >> 32) % range) - 2 * misjudgement_;
}

bool Handicap::Overlooks(std::uint64_t positionKey, Move move, bool isCapture, int ply) const {
    const int chance = overlookedPerMille_ * (isCapture ? 1 : 2) * (ply == 1 ? 1 : 2) / 2;
    return int(Mix(positionKey ^ seed_ ^ std::uint64_t(move.Bits()) << 40) % 1000) < chance;
}

}  // namespace uci_engine
