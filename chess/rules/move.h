#pragma once

#include <cstdint>
#include <string>

#include "chess/rules/coord.h"
#include "chess/rules/piece.h"

namespace braxel {

// A move in 16 bits: start square, target square and flag. Castling is stored as the king's move. Moves are
// equal if these bits are equal. The default value is the invalid move.
class Move {
public:
    enum class Flag : std::uint8_t {
        None,
        EnPassantCapture,
        Castling,
        PromoteToQueen,
        PromoteToKnight,
        PromoteToRook,
        PromoteToBishop,
        PawnTwoForward
    };

    constexpr Move() = default;
    constexpr explicit Move(std::uint16_t value) : value_(value) {}
    constexpr Move(int start, int target, Flag flag = Flag::None)
        : value_(static_cast<std::uint16_t>(start | target << 6 | static_cast<int>(flag) << 12)) {}

    constexpr std::uint16_t Value() const { return value_; }
    constexpr bool IsInvalid() const { return value_ == 0; }

    constexpr int StartSquare() const { return value_ & 63; }
    constexpr int TargetSquare() const { return value_ >> 6 & 63; }
    constexpr Flag MoveFlag() const { return static_cast<Flag>(value_ >> 12); }
    constexpr Coord StartCoord() const { return Coord(StartSquare()); }
    constexpr Coord TargetCoord() const { return Coord(TargetSquare()); }

    constexpr bool IsPromotion() const { return PromotionPieceType() != Piece::None; }
    constexpr int PromotionPieceType() const {
        switch (MoveFlag()) {
            case Flag::PromoteToQueen:
                return Piece::Queen;
            case Flag::PromoteToKnight:
                return Piece::Knight;
            case Flag::PromoteToRook:
                return Piece::Rook;
            case Flag::PromoteToBishop:
                return Piece::Bishop;
            default:
                return Piece::None;
        }
    }

    constexpr bool IsCastling() const { return MoveFlag() == Flag::Castling; }
    // The rook's start and target squares in a castling move.
    constexpr int CastlingRookFromSquare() const { return TargetSquare() + (IsKingside() ? 1 : -2); }
    constexpr int CastlingRookToSquare() const { return TargetSquare() + (IsKingside() ? -1 : 1); }
    constexpr Coord CastlingRookFromCoord() const { return Coord(CastlingRookFromSquare()); }
    constexpr Coord CastlingRookToCoord() const { return Coord(CastlingRookToSquare()); }

    // The square of the captured piece, if `colour` makes the move.
    constexpr Coord GetCaptureCoord(int colour) const {
        Coord coord = TargetCoord();
        if (MoveFlag() == Flag::EnPassantCapture) coord.rankIndex += colour == Piece::White ? -1 : 1;
        return coord;
    }

    // "e2e4"; a promotion has no letter.
    std::string Algebraic() const;
    // "e2-e4"
    std::string Name() const;

    // Marks an entry of a move list that only shows where the piece could go if the rules allowed it.
    bool NotMoveable = false;

    friend constexpr bool operator==(Move a, Move b) { return a.value_ == b.value_; }

private:
    constexpr bool IsKingside() const { return Coord(TargetSquare()).fileIndex == 6; }

    std::uint16_t value_ = 0;
};

}  // namespace braxel
