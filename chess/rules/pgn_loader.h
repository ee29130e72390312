#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {
class BoardLogic;
}

// Reads moves in standard algebraic notation, and movetext.
namespace braxel::PGNLoader {

// The first legal move that the text names, or the invalid move.
Move MoveFromAlgebraic(const BoardLogic& board, std::string_view san);

// Moves from the start position, up to the first text that names no legal move.
std::vector<Move> MovesFromAlgebraic(std::span<const std::string> sans);
std::vector<Move> MovesFromPGN(std::string_view movetext, int maximum);

// The moves of movetext as they are written, without move numbers and the result. A number that is joined to
// its move takes the move with it.
std::vector<std::string> SplitMovetext(std::string_view movetext);

}  // namespace braxel::PGNLoader
