#pragma once

#include "tools/puzzle_maker/mate_puzzle.h"

namespace braxel {

// What a solver thinks of a puzzle. Both numbers only compare puzzles with each other. Below 0 stand puzzles
// without an idea worth showing: the first move is a plain check or capture, a white piece has no part in the
// solution, or the board's shape none.
struct Verdict {
    double beauty;
    double difficulty;
    Move first;
};

Verdict Judge(const MatePuzzle& puzzle, Move first);

}  // namespace braxel
