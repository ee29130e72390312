#pragma once

#include <random>

#include "chess/rules/board_logic.h"

// How the players that the server makes up play.
namespace server::Opponent {

// A reasonable move for a player of that rating; weaker ones overlook more. The position must have a legal
// move.
braxel::Move ChooseMove(braxel::BoardLogic board, float rating, std::mt19937& random);

// Hundredths of a pawn by which the side to move is ahead in material.
int MaterialLead(const braxel::BoardLogic& board);

}  // namespace server::Opponent
