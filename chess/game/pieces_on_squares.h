#pragma once

#include <vector>

#include "chess/game/i_board.h"

namespace braxel {

// Which piece stands where on a board, kept in step with the moves that it shows. It moves no picture: the
// boards do that with what they are told here.
class PiecesOnSquares {
public:
    struct Moved {
        engine::Ref<MovablePiece> piece;
        engine::Ref<MovablePiece> captured;  // off its square already
        engine::Ref<MovablePiece> rook;      // of a castling move, on its new square already
    };

    const IBoard::PieceArray& All() const { return m_Pieces; }
    engine::Ref<MovablePiece> At(Coord square) const { return m_Pieces[Index(square)]; }
    void Clear() { m_Pieces = {}; }

    void Put(MovablePiece& piece);                  // on the square that it names
    void MovePiece(MovablePiece& piece, Coord to);  // whoever stood there is forgotten
    engine::Ref<MovablePiece> Take(Coord square);

    // A promotion changes the piece. `colour` is that of the side that moves.
    Moved Make(Move move, int colour);
    // The captured piece is for the board to put back.
    Moved Revert(Move move);

private:
    static std::size_t Index(Coord square) { return static_cast<std::size_t>(square.SquareIndex()); }

    IBoard::PieceArray m_Pieces;
};

}  // namespace braxel
