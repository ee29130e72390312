#pragma once

#include "chess/game/i_board.h"

namespace braxel {

// Tracks which piece stands on which square, according to the moves that the board shows. The pictures are
// moved by the boards, which get the necessary information from here.
class PiecesOnSquares {
public:
    struct Moved {
        engine::Ref<MovablePiece> piece;
        engine::Ref<MovablePiece> captured;  // already removed from its square
        engine::Ref<MovablePiece> rook;      // the rook of a castling move, already on its new square
    };

    const IBoard::PieceArray& All() const { return m_Pieces; }
    engine::Ref<MovablePiece> At(Coord square) const { return m_Pieces[Index(square)]; }
    void Clear() { m_Pieces = {}; }

    void Put(MovablePiece& piece);                  // on the square that it stores
    void MovePiece(MovablePiece& piece, Coord to);  // forgets the piece that stood there
    engine::Ref<MovablePiece> Take(Coord square);

    // Also changes a promoted piece. `colour` is that of the side that moves.
    Moved Make(Move move, int colour);
    // The board has to put back the captured piece.
    Moved Revert(Move move);

private:
    static std::size_t Index(Coord square) { return static_cast<std::size_t>(square.SquareIndex()); }

    IBoard::PieceArray m_Pieces;
};

}  // namespace braxel
