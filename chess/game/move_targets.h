#pragma once

#include <functional>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {

// The moves among these that a tap or a drop on the square means. Castling is also meant by the rook's
// square, and on the queen's side by the one between.
std::vector<Move> MovesTo(Coord square, const std::vector<Move>& candidates);

// Makes the only move among these. Where there are several, a pawn is promoted, and the player chooses first.
void MakeChosen(const std::vector<Move>& moves, std::function<void(Move)> make);
void ClosePromotion();  // without a choice

}  // namespace braxel
