#pragma once

#include <array>
#include <cstdint>

namespace braxel {

// The squares of all pieces of one kind, in no particular order. Its functions don't check whether a square
// is in the list.
class PieceList {
public:
    int Count() const { return numPieces_; }
    int operator[](int i) const { return occupiedSquares_[i]; }
    const std::uint8_t* begin() const { return occupiedSquares_.data(); }
    const std::uint8_t* end() const { return begin() + numPieces_; }

    void AddPieceAtSquare(int square) {
        occupiedSquares_[numPieces_] = static_cast<std::uint8_t>(square);
        map_[square] = static_cast<std::uint8_t>(numPieces_++);
    }
    // The last piece fills the gap.
    void RemovePieceAtSquare(int square) {
        const std::uint8_t last = occupiedSquares_[--numPieces_];
        occupiedSquares_[map_[square]] = last;
        map_[last] = map_[square];
    }
    void MovePiece(int from, int to) {
        occupiedSquares_[map_[from]] = static_cast<std::uint8_t>(to);
        map_[to] = map_[from];
    }

private:
    std::array<std::uint8_t, 64> occupiedSquares_{};
    // The index of each occupied square in the list; entries of other squares are outdated.
    std::array<std::uint8_t, 64> map_{};
    int numPieces_ = 0;
};

}  // namespace braxel
