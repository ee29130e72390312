#pragma once

#include <atomic>
#include <random>

#include "chess/uci_engine/search.h"
#include "chess/uci_engine/strength.h"

namespace uci_engine {

// Chooses a move like a person of this strength. The limits, the table and the stop flag are those of the
// search by which good players look ahead. Throws if there is no legal move.
Move ChooseMove(const Game& game, const Strength& strength, const SearchLimits& limits,
                TranspositionTable& table, std::atomic<bool>& stop, std::mt19937& random);

}  // namespace uci_engine
