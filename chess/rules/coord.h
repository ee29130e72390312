#pragma once

#include <cstdlib>

namespace braxel {

// A square as file and rank. The square index counts from a1 = 0 along the ranks to h8 = 63.
struct Coord {
    constexpr Coord(int file, int rank) : fileIndex(file), rankIndex(rank) {}
    constexpr explicit Coord(int squareIndex) : fileIndex(squareIndex & 7), rankIndex(squareIndex >> 3) {}

    static const Coord InvalidCoord;

    constexpr int SquareIndex() const { return fileIndex + rankIndex * 8; }
    constexpr bool IsLightSquare() const { return (fileIndex + rankIndex) % 2 != 0; }
    // The Manhattan distance.
    int GetMDistance(Coord other) const {
        return std::abs(fileIndex - other.fileIndex) + std::abs(rankIndex - other.rankIndex);
    }
    // The same square seen from the other side of the board.
    constexpr Coord Revert() const { return {7 - fileIndex, 7 - rankIndex}; }

    friend constexpr bool operator==(Coord, Coord) = default;

    int fileIndex;
    int rankIndex;
};

inline constexpr Coord Coord::InvalidCoord{-1, -1};

}  // namespace braxel
