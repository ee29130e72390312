/*
 * Gives the chess tests a board from FEN or movetext in one expression, and turns a list of moves
 * into one string, so that a single comparison covers the moves and their order.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/board_logic.h"

namespace braxel {

inline BoardLogic FromFen(std::string_view fen) {
    BoardLogic board;
    board.LoadPosition(fen);
    return board;
}

inline BoardLogic FromPGN(std::string_view movetext) {
    BoardLogic board;
    board.LoadPositionFromPGN(movetext);
    return board;
}

// Returns the moves as text, such as "e1d1 e1c1".
inline std::string Text(const std::vector<Move>& moves) {
    std::string text;
    for (const Move move : moves) {
        if (!text.empty()) text += ' ';
        text += move.Algebraic();
        // Marks a target that is shown but can't be played, such as d2e3! for a pinned bishop.
        if (move.NotMoveable) text += '!';
    }
    return text;
}

}  // namespace braxel
