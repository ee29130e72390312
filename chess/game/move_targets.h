#pragma once

#include <functional>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {

// Returns those of the moves that a tap or a drop on the square can mean. Castling can also be chosen by the
// rook's square, and on the queen's side by the one between.
std::vector<Move> MovesTo(Coord square, const std::vector<Move>& candidates);

// Makes the only move. If there are several, they are promotions, and the player chooses a piece first.
void MakeChosen(const std::vector<Move>& moves, std::function<void(Move)> make);
void ClosePromotion();  // closes the dialog without a choice

}  // namespace braxel
