#pragma once

#include "chess/rules/board_logic.h"
#include "chess/rules/move_generator.h"

namespace braxel {

// Returns the number of possible sequences of `depth` moves. Comparing it with the published number for a
// position verifies the move generator.
inline std::uint64_t Perft(BoardLogic& board, int depth) {
    const auto moves = MoveGenerator().GenerateMoves(board);
    if (depth == 1) return moves.size();
    std::uint64_t leaves = 0;
    for (const Move move : moves) {
        board.MakeMove(move);
        leaves += Perft(board, depth - 1);
        board.UnmakeMove(move);
    }
    return leaves;
}

}  // namespace braxel
