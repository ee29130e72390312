#pragma once

#include <random>
#include <span>

#include "chess/uci_engine/search.h"
#include "server/games/strength.h"

namespace server {

// Returns the move of a player below Strength::kEngineRating, who looks one move ahead and doesn't notice
// everything. `played` are the moves of the game so far, and `plies` is
// the number of half-moves since its start. The position must have a legal move.
uci_engine::Move ChooseAsBeginner(const uci_engine::Game& game, std::span<const uci_engine::Move> played,
                                  int plies, const Strength& strength, std::mt19937& random);

}  // namespace server
