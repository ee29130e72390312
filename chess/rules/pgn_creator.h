#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {
class BoardLogic;
}

// Writes moves in standard algebraic notation, and games as movetext without headers.
namespace braxel::PGNCreator {

// The notation of a legal move, in the position before it. Castling never has a mark for check or mate.
std::string NotationFromMove(const BoardLogic& board, Move move);
std::string NotationFromMove(std::string_view fen, Move move);

// The moves of a board since the position that was loaded.
std::vector<std::string> NotationsFromBoard(const BoardLogic& board);
// Returns text such as "1. e4 e5 2. Nf3 "; empty without moves.
std::string CreatePGN(const BoardLogic& board);
// The moves begin at the start position.
std::string CreatePGN(std::span<const Move> moves);

// Replaces the piece letters by the tags of the piece glyphs in the move lists' sprite sheet.
std::string UpdateEmoji(std::string_view text, int colour);

}  // namespace braxel::PGNCreator
