#pragma once

#include <string>
#include <string_view>

#include "chess/rules/move.h"

namespace braxel {
class BoardLogic;
}

// Conversions between square indexes and names.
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

// Returns the legal move for a text such as "e2e4". A fifth character n, b or r chooses the promotion; the
// default is a queen. If no legal move fits, returns a plain move between the two squares, which can still be
// shown. If the text contains no squares, returns the invalid move.
Move MoveFromAlgebraicString(const BoardLogic& board, std::string_view text);

}  // namespace braxel::BoardRepresentation
