#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "chess/rules/board_logic.h"

namespace braxel {

struct MatePuzzle {
    std::uint64_t squares;  // bit n: square n exists
    std::string fen;
    int moves;  // the number of white's moves to mate

    BoardLogic Position() const {
        BoardLogic board;
        board.LoadPosition(fen);
        return board;
    }
};

bool KingsTouch(const BoardLogic& board);

// Returns what makes a puzzle unplayable, or nothing. White must mate in exactly the given number of moves,
// with a single possible first move and without underpromotion. No line may end in a position without moves
// that is neither mate nor stalemate.
std::optional<std::string> FindFlaw(const MatePuzzle& puzzle);

}  // namespace braxel
