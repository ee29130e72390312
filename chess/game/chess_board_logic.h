#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/board_logic.h"
#include "engine/core/event.h"

namespace braxel {

// The position that a game screen holds, with its history. It announces every change, and answers what
// screens ask about it. Without a position it counts no moves and reads as the start of a game; everything
// else throws then.
class ChessBoardLogic {
public:
    // Raised once after every load and every move made or taken back.
    engine::Event<> onBoardChange;

    void LoadFromBoard(BoardLogic board);
    void LoadFromPGN(std::string_view movetext);
    void LoadFromFen(std::string_view fen);

    void MakeMove(Move move);
    // Plays the move that the SAN text names, and returns it: the invalid move when there is none.
    Move MakeMove(std::string_view san);
    // Take back the last move; a move or text that is not the last one changes nothing.
    void UnmakeMove(Move move);
    void UnmakeMove(std::string_view san);

    int MoveCount() const;
    int WhiteMoveCount() const;
    int BlackMoveCount() const;
    Move LastMove() const { return Board().LastMove(); }
    // The move with that index, or the invalid move.
    Move IndexAtMove(int index) const;
    std::string PGN() const;
    std::vector<std::string> GetMoveNotations() const { return Board().GetMoveNotations(); }
    // The notation of the last move.
    std::string PGNNotationFromMove(Move move) const;
    std::vector<int> GetCapturedList(int colour) const { return Board().GetCapuredList(colour); }
    // The position after the move with that index, or the nearest one that there is.
    BoardLogic GetHistoryBoard(int index) const;

    std::string FEN() const;
    int ColorToMove() const { return Board().ColorToMove(); }
    // All 64 squares. The same map each time, brought up to date by each call.
    const std::map<int, int>& Square();
    Coord FindKing() const { return FindKing(ColorToMove()); }
    Coord FindKing(int colour) const { return Coord(Board().KingSquare(Piece::ColourIndex(colour))); }

    bool InCheck() const;
    bool IsInCheckmate() const;
    bool IsInStalemate() const;
    std::vector<Move> GetMovesForPiece(int square) const { return Board().GetMovesForPiece(square); }
    std::vector<Move> GetAllPossibleMoves(int square) const { return Board().GetAllPossibleMoves(square); }
    std::vector<Move> GetRuleMoves(int square) const { return Board().GetRuleMoves(square); }
    Move MoveFromAlgebraicString(std::string_view text) const;

private:
    const BoardLogic& Board() const { return m_Logic.value(); }

    std::optional<BoardLogic> m_Logic;
    std::map<int, int> m_Square;
};

}  // namespace braxel
