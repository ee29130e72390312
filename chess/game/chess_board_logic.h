#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "chess/rules/board_logic.h"
#include "engine/core/event.h"

namespace braxel {

// The position of a game screen, with its history. It raises an event on every change, and answers the
// screen's questions. Without a position it has no moves and reads as the start of a game; all other
// functions then throw.
class ChessBoardLogic {
public:
    // Raised once after every load and every move made or taken back.
    engine::Event<> onBoardChange;

    void LoadFromBoard(BoardLogic board);
    void LoadFromPGN(std::string_view movetext);
    void LoadFromFen(std::string_view fen);

    void MakeMove(Move move);
    // Plays the move given in SAN and returns it, or the invalid move if there is no such move.
    Move MakeMove(std::string_view san);
    // These take back the last move. They do nothing if the argument isn't the last move.
    void UnmakeMove(Move move);
    void UnmakeMove(std::string_view san);

    int MoveCount() const;
    int WhiteMoveCount() const;
    int BlackMoveCount() const;
    Move LastMove() const { return Board().LastMove(); }
    // Returns the move with that index, or the invalid move.
    Move IndexAtMove(int index) const;
    std::string PGN() const;
    std::vector<std::string> GetMoveNotations() const { return Board().GetMoveNotations(); }
    // Returns the notation of the last move.
    std::string PGNNotationFromMove(Move move) const;
    std::vector<int> GetCapturedList(int colour) const { return Board().GetCapuredList(colour); }
    // Returns the position after the move with that index, or the nearest one that exists.
    BoardLogic GetHistoryBoard(int index) const;

    std::string FEN() const;
    int ColorToMove() const { return Board().ColorToMove(); }
    // Returns all 64 squares. It is the same map each time, updated by each call.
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
