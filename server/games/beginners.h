#pragma once

#include <random>

#include "chess/uci_engine/position.h"
#include "server/games/strength.h"

namespace server {

// Returns the move of a player below Strength::kEngineRating, who looks one move ahead and doesn't notice
// everything. `last` is the opponent's last move, if there is one, and `plies` the number of half-moves so
// far. The position must have a legal move.
uci_engine::Move ChooseAsBeginner(const uci_engine::Position& position, uci_engine::Move last, int plies,
                                  const Strength& strength, std::mt19937& random);

}  // namespace server
