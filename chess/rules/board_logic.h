#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/move.h"
#include "chess/rules/piece_list.h"

namespace braxel {

// A chess position, with the moves that led to it from the position that was loaded. It doesn't detect check
// or mate, which is the task of the move generator.
class BoardLogic {
public:
    // These replace everything. An invalid text throws std::invalid_argument and changes nothing.
    void LoadStartPosition();
    void LoadPosition(std::string_view fen);
    // Plays movetext from the start position, up to the first move that is not legal.
    void LoadPositionFromPGN(std::string_view movetext);

    // Expects a legal move. Throws if there is no piece to move, or an own piece on the target square.
    void MakeMove(Move move);
    // Takes back the last move. Returns false, and changes nothing, for any other move.
    bool UnmakeMove(Move move);

    // Piece codes by square index.
    const std::array<int, 64>& Square() const { return square_; }
    bool WhiteToMove() const { return colorToMove_ == Piece::White; }
    int ColorToMove() const { return colorToMove_; }
    int OpponentColor() const { return Piece::OtherColour(colorToMove_); }
    int ColorToMoveIndex() const { return Piece::ColourIndex(colorToMove_); }
    // The colour that makes the first move after the loaded position.
    int FirstColor() const { return gameMoveHistory_.size() % 2 == 0 ? ColorToMove() : OpponentColor(); }
    // Also 0 if that colour has no king; see HasKing.
    int KingSquare(int colourIndex) const { return kingSquare_[colourIndex]; }
    bool HasKing(int colourIndex) const {
        return square_[kingSquare_[colourIndex]] ==
               (Piece::King | (colourIndex == 0 ? Piece::White : Piece::Black));
    }
    const PieceList& GetPieceList(int pieceType, int colourIndex) const {
        return allPieceLists_[pieceType + colourIndex * 8];
    }
    int PieceCount() const;

    const std::vector<Move>& GameMoveHistory() const { return gameMoveHistory_; }
    Move LastMove() const { return gameMoveHistory_.empty() ? Move() : gameMoveHistory_.back(); }
    // Whether the last move captured a piece on its target square, which an en-passant capture doesn't.
    bool LastHasCapture() const;
    bool LastHasCaptureNotPawn() const;
    // Returns the position after the move with that index; -1 returns the loaded position.
    BoardLogic GetHistoryBoard(int index) const;
    // The pieces that a colour has captured, in order.
    std::vector<int> GetCapuredList(int colour) const;
    int GetAllCapturedCount() const;
    // The history in SAN.
    std::vector<std::string> GetMoveNotations() const;

    // The legal moves of one piece, regardless of whose turn it is. The nearest targets come first.
    std::vector<Move> GetMovesForPiece(int square) const;
    // The same moves, followed by a NotMoveable entry for each square that the piece attacks or could reach
    // but may not move to.
    std::vector<Move> GetAllPossibleMoves(int square) const;
    // Targets for premoves: the squares that the piece could reach on an empty board, and finally its own
    // square.
    std::vector<Move> GetRuleMoves(int square) const;

    // Half-moves since the start of the game, and since the last capture or pawn move.
    int PlyCount() const { return plyCount_; }
    int FiftyMoveCounter() const { return fiftyMoveCounter_; }

    // Bits 0-3: castling rights (white kingside, white queenside, black kingside, black queenside).
    // Bits 4-7: file + 1 of a pawn that has just made a double step.
    // Bits 8-13: type of the piece that the last move captured.
    // Bits 14-31: the fifty-move counter before the last move.
    std::uint32_t CurrentGameState() const { return gameStateHistory_.back(); }

private:
    PieceList& ListOf(int code) { return allPieceLists_[Piece::PieceType(code) + (code & Piece::Black) / 2]; }
    void MoveCastlingRook(int from, int to);

    std::array<int, 64> square_{};
    std::array<int, 2> kingSquare_{};
    // Indexed by type + 8 for black. Kings are not listed.
    std::array<PieceList, 16> allPieceLists_;
    int colorToMove_ = Piece::White;
    int plyCount_ = 0;
    int fiftyMoveCounter_ = 0;
    // One word for the loaded position and one for each move.
    std::vector<std::uint32_t> gameStateHistory_{0};
    std::vector<Move> gameMoveHistory_;
};

}  // namespace braxel
