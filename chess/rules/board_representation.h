#pragma once

#include <string>
#include <string_view>

#include "chess/rules/move.h"

namespace braxel {
class BoardLogic;
}

// Squares by index and by name.
namespace braxel::BoardRepresentation {

inline constexpr std::string_view fileNames = "abcdefgh";
inline constexpr std::string_view rankNames = "12345678";

inline constexpr int a1 = 0, b1 = 1, c1 = 2, d1 = 3, e1 = 4, f1 = 5, g1 = 6, h1 = 7;
inline constexpr int a8 = 56, b8 = 57, c8 = 58, d8 = 59, e8 = 60, f8 = 61, g8 = 62, h8 = 63;

constexpr int FileIndex(int square) {
    return square & 7;
}
constexpr int RankIndex(int square) {
    return square >> 3;
}

std::string SquareNameFromIndex(int square);

// The legal move that a text such as "e2e4" names. A fifth character n, b or r says what a pawn becomes;
// otherwise it becomes a queen. When no legal move fits, a bare move between the two squares, which can still
// point at them; when the text names no squares, the invalid move.
Move MoveFromAlgebraicString(const BoardLogic& board, std::string_view text);

}  // namespace braxel::BoardRepresentation
