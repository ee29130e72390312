#pragma once

#include "chess/uci_engine/position.h"

namespace uci_engine {

// Returns the number of possible sequences of `depth` moves. Comparing it with the published number for a
// position verifies the move generator.
inline std::uint64_t Perft(const Position& position, int depth) {
    MoveList moves;
    position.GenerateMoves(moves);
    if (depth == 1) return std::uint64_t(moves.Size());
    std::uint64_t leaves = 0;
    for (const Move move : moves) {
        Position next = position;
        next.MakeMove(move);
        leaves += Perft(next, depth - 1);
    }
    return leaves;
}

}  // namespace uci_engine
