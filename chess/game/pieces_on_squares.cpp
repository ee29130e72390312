#include "chess/game/pieces_on_squares.h"

#include <utility>

#include "chess/rules/piece.h"

namespace braxel {

void PiecesOnSquares::Put(MovablePiece& piece) {
    m_Pieces[Index(piece.Coord())] = &piece;
}

void PiecesOnSquares::MovePiece(MovablePiece& piece, Coord to) {
    if (piece.Coord() == to) return;
    engine::Ref<MovablePiece>& old = m_Pieces[Index(piece.Coord())];
    if (old == engine::Ref<MovablePiece>(&piece)) old = nullptr;
    piece.SetCoord(to);
    Put(piece);
}

engine::Ref<MovablePiece> PiecesOnSquares::Take(Coord square) {
    return std::exchange(m_Pieces[Index(square)], nullptr);
}

PiecesOnSquares::Moved PiecesOnSquares::Make(Move move, int colour) {
    Moved moved{At(move.StartCoord()), Take(move.GetCaptureCoord(colour)), nullptr};
    if (!moved.piece) return moved;
    if (move.IsPromotion()) moved.piece->SetType(move.PromotionPieceType());
    if (move.IsCastling()) {
        moved.rook = At(move.CastlingRookFromCoord());
        if (moved.rook) MovePiece(*moved.rook, move.CastlingRookToCoord());
    }
    MovePiece(*moved.piece, move.TargetCoord());
    return moved;
}

PiecesOnSquares::Moved PiecesOnSquares::Revert(Move move) {
    Moved moved{At(move.TargetCoord()), nullptr, nullptr};
    if (!moved.piece) return moved;
    if (move.IsPromotion()) moved.piece->SetType(Piece::Pawn);
    if (move.IsCastling()) {
        moved.rook = At(move.CastlingRookToCoord());
        if (moved.rook) MovePiece(*moved.rook, move.CastlingRookFromCoord());
    }
    MovePiece(*moved.piece, move.StartCoord());
    return moved;
}

}  // namespace braxel
