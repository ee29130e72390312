#pragma once

#include "tools/puzzle_maker/mate_puzzle.h"

namespace braxel {

// Heuristic scores of a puzzle, for comparing puzzles. A puzzle without an idea scores below 0: its first
// move is a capture, or a check without a sacrifice, or a white piece or the shape of the board plays no part
// in the solution.
struct Verdict {
    double beauty;
    double difficulty;
    Move first;
};

Verdict Judge(const MatePuzzle& puzzle, Move first);

}  // namespace braxel
