#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

// Fixed tables of the move generator. Directions 0-3 run along files and ranks, 4-7 along diagonals.
namespace braxel::PrecomputedMoveData {

inline constexpr std::array<int, 8> directionOffsets{8, -8, -1, 1, 7, -7, 9, -9};

struct Targets {
    constexpr const std::uint8_t* begin() const { return squares.data(); }
    constexpr const std::uint8_t* end() const { return begin() + count; }

    std::array<std::uint8_t, 8> squares{};
    std::uint8_t count = 0;
    std::uint64_t bitboard = 0;
};

// The squares that the offsets reach from each square. Jumps over an edge of the board are recognised by
// their distance, which is larger than the piece's reach.
consteval std::array<Targets, 64> Jumps(std::array<int, 8> offsets, int reach) {
    std::array<Targets, 64> jumps;
    for (int square = 0; square < 64; ++square) {
        for (const int offset : offsets) {
            const int target = square + offset;
            if (target < 0 || target > 63) continue;
            const int files = (target & 7) - (square & 7), ranks = (target >> 3) - (square >> 3);
            if (std::max({files, -files, ranks, -ranks}) != reach) continue;
            jumps[square].squares[jumps[square].count++] = static_cast<std::uint8_t>(target);
            jumps[square].bitboard |= 1ull << target;
        }
    }
    return jumps;
}

inline constexpr auto knightMoves = Jumps({15, 17, -17, -15, 10, -6, 6, -10}, 2);
inline constexpr auto kingMoves = Jumps(directionOffsets, 1);

// The number of squares from each square to the edge, by direction.
inline constexpr auto numSquaresToEdge = [] {
    std::array<std::array<std::uint8_t, 8>, 64> squares{};
    for (int square = 0; square < 64; ++square) {
        const int west = square & 7, east = 7 - west, south = square >> 3, north = 7 - south;
        const std::array distances{north,
                                   south,
                                   west,
                                   east,
                                   std::min(north, west),
                                   std::min(south, east),
                                   std::min(north, east),
                                   std::min(south, west)};
        std::ranges::copy(distances, squares[square].begin());
    }
    return squares;
}();

// The directions in which pawns capture, white's first.
inline constexpr std::array<std::array<int, 2>, 2> pawnAttackDirections{{{4, 6}, {7, 5}}};

inline constexpr auto pawnAttackBitboards = [] {
    std::array<std::array<std::uint64_t, 2>, 64> attacks{};
    for (int square = 0; square < 64; ++square) {
        for (int colour = 0; colour < 2; ++colour) {
            for (const int direction : pawnAttackDirections[colour]) {
                if (numSquaresToEdge[square][direction] == 0) continue;
                attacks[square][colour] |= 1ull << (square + directionOffsets[direction]);
            }
        }
    }
    return attacks;
}();

// The step from one square towards another on the same line.
inline constexpr auto directionLookup = [] {
    std::array<std::int8_t, 127> steps{};
    for (int distance = 1; distance < 64; ++distance) {
        const int step = distance % 9 == 0 ? 9 : distance % 8 == 0 ? 8 : distance % 7 == 0 ? 7 : 1;
        steps[63 + distance] = static_cast<std::int8_t>(step);
        steps[63 - distance] = static_cast<std::int8_t>(-step);
    }
    return steps;
}();

}  // namespace braxel::PrecomputedMoveData
