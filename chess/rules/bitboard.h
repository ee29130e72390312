#pragma once

#include <cstdint>

// Sets of squares: bit n stands for the square with index n.
namespace braxel {

constexpr std::uint64_t Bit(int square) {
    return std::uint64_t{1} << square;
}
constexpr bool Contains(std::uint64_t bitboard, int square) {
    return bitboard >> square & 1;
}

}  // namespace braxel
