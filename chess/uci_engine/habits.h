#pragma once

#include "chess/uci_engine/search.h"

namespace uci_engine {

// Returns how much more people like a move than others that are equally good, in centipawns. They develop
// their pieces, castle, and don't move back and forth. `next` is the position after the move.
int Habit(const Game& game, Move move, const Position& next);

}  // namespace uci_engine
