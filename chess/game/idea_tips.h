#pragma once

#include <string>

#include "chess/game/chess_board_logic.h"
#include "chess/game/i_board.h"

namespace braxel {

// Marks up to three moves such as "e2e4" on the board. Moves that share a square share a marker. An empty
// text repeats the move before it.
void ShowIdeaTips(IBoard& board, const ChessBoardLogic& position, const std::string& first,
                  const std::string& second, const std::string& third);

}  // namespace braxel
