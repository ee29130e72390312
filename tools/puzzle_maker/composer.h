#pragma once

#include <random>

#include "tools/puzzle_maker/judge.h"

namespace braxel {

struct Candidate {
    MatePuzzle puzzle;
    Verdict verdict;
};

// Finds puzzles for one board shape: sets a few pieces at random until that gives a puzzle, then changes
// piece after piece for as long as it gets more beautiful.
class Composer {
public:
    Composer(std::uint64_t squares, int moves, unsigned seed)
        : squares_(squares), moves_(moves), random_(seed) {}

    // Nothing when this try has led nowhere.
    std::optional<Candidate> Compose();

private:
    using Pieces = std::array<int, 64>;

    Pieces RandomPieces();
    Pieces Changed(Pieces pieces);
    int RandomPiece();
    int RandomSquare(const Pieces& pieces, bool occupied);
    int Below(int limit) { return std::uniform_int_distribution(0, limit - 1)(random_); }
    // Nothing when it is no puzzle or not better than that.
    std::optional<Candidate> Evaluate(const Pieces& pieces, double beautyToBeat) const;

    std::uint64_t squares_;
    int moves_;
    std::mt19937 random_;
};

}  // namespace braxel
