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

// Returns the first legal move that matches the text, or the invalid move.
Move MoveFromAlgebraic(const BoardLogic& board, std::string_view san);

// Reads moves from the start position, up to the first text that is no legal move.
std::vector<Move> MovesFromAlgebraic(std::span<const std::string> sans);
std::vector<Move> MovesFromPGN(std::string_view movetext, int maximum);

// Splits movetext into its moves, without move numbers and the result. A move that is joined to its number is
// dropped with it.
std::vector<std::string> SplitMovetext(std::string_view movetext);

}  // namespace braxel::PGNLoader
