#pragma once

#include <array>

// Piece codes: a type combined with a colour, 0 for an empty square.
namespace braxel::Piece {

inline constexpr int None = 0;
inline constexpr int King = 1;
inline constexpr int Pawn = 2;
inline constexpr int Knight = 3;
inline constexpr int Bishop = 5;
inline constexpr int Rook = 6;
inline constexpr int Queen = 7;

inline constexpr int White = 8;
inline constexpr int Black = 16;

inline constexpr int typeMask = 7;
inline constexpr int colourMask = White | Black;

// The types in the order in which the skin screens show them.
inline constexpr std::array<int, 6> PieceList{King, Queen, Bishop, Knight, Rook, Pawn};

constexpr int PieceType(int code) {
    return code & typeMask;
}
constexpr int Colour(int code) {
    return code & colourMask;
}
constexpr bool IsColour(int code, int colour) {
    return Colour(code) == colour;
}
// The numbering of the types makes these bit tests work.
constexpr bool IsRookOrQueen(int code) {
    return (code & 6) == 6;
}
constexpr bool IsBishopOrQueen(int code) {
    return (code & 5) == 5;
}
constexpr bool IsSlidingPiece(int code) {
    return (code & 4) != 0;
}

constexpr int OtherColour(int colour) {
    return colourMask - colour;
}
// Tables of two entries hold white first.
constexpr int ColourIndex(int colour) {
    return colour == White ? 0 : 1;
}

}  // namespace braxel::Piece
