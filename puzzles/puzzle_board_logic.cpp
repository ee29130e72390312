#include "puzzles/puzzle_board_logic.h"

#include "chess/rules/bitboard.h"
#include "chess/rules/board_representation.h"
#include "chess/rules/fen_utility.h"
#include "chess/rules/move_generator.h"

namespace braxel {

PuzzleBoardLogic::PuzzleBoardLogic(const PuzzleData& data, int moveCount) : m_MinMoveCount(moveCount) {
    for (int square = 0; square < 64; ++square) {
        if (Contains(data.board, square)) m_Square[square] = Piece::None;
    }
    m_Logic.LoadPosition(data.fen);
    SyncSquare();
}

void PuzzleBoardLogic::SyncSquare() {
    for (auto& [square, code] : m_Square) code = m_Logic.Square()[static_cast<std::size_t>(square)];
}

void PuzzleBoardLogic::MakeMove(Move move) {
    m_Logic.MakeMove(move);
    SyncSquare();
    onBoardChange.Raise();
}

Move PuzzleBoardLogic::MakeMove(std::string_view text) {
    const Move move = MoveFromText(text);
    if (!move.IsInvalid()) MakeMove(move);
    return move;
}

void PuzzleBoardLogic::UnmakeMove(Move move) {
    m_Logic.UnmakeMove(move);
    SyncSquare();
    onBoardChange.Raise();
}

void PuzzleBoardLogic::Restart() {
    while (!LastMove().IsInvalid()) m_Logic.UnmakeMove(LastMove());
    SyncSquare();
    onBoardChange.Raise();
}

std::string PuzzleBoardLogic::FEN() const {
    return FenUtility::CurrentFen(m_Logic);
}

int PuzzleBoardLogic::WhiteMoveCount() const {
    return BlackMoveCount() + (m_Logic.WhiteToMove() ? 0 : 1);
}

int PuzzleBoardLogic::BlackMoveCount() const {
    return static_cast<int>(m_Logic.GameMoveHistory().size()) / 2;
}

std::vector<Move> PuzzleBoardLogic::GetAllPossibleMoves(int square) const {
    return FilterMoveList(m_Logic.GetMovesForPiece(square));
}

std::vector<Move> PuzzleBoardLogic::FilterMoveList(std::vector<Move> moves) const {
    std::erase_if(moves, [this](Move move) { return !m_Square.contains(move.TargetSquare()); });
    return moves;
}

Move PuzzleBoardLogic::MoveFromText(std::string_view text) const {
    const Move named = BoardRepresentation::MoveFromAlgebraicString(m_Logic, text);
    const auto moves = FilterMoveList(MoveGenerator().GenerateMoves(m_Logic));
    return std::ranges::find(moves, named) == moves.end() ? Move() : named;
}

bool PuzzleBoardLogic::InCheck() const {
    MoveGenerator generator;
    generator.GenerateMoves(m_Logic);
    return generator.InCheck();
}

bool PuzzleBoardLogic::IsInCheckmate() const {
    MoveGenerator generator;
    const bool hasMove = !FilterMoveList(generator.GenerateMoves(m_Logic)).empty();
    return generator.InCheck() && !hasMove;
}

bool PuzzleBoardLogic::IsInStalemate() const {
    MoveGenerator generator;
    const bool hasMove = !generator.GenerateMoves(m_Logic).empty();
    return !generator.InCheck() && !hasMove;
}

Coord PuzzleBoardLogic::GetNearestSquare(Coord coord) const {
    const auto distance = [coord](const auto& entry) { return Coord(entry.first).GetMDistance(coord); };
    const auto nearest = std::ranges::min_element(m_Square, {}, distance);
    return nearest == m_Square.end() ? Coord::InvalidCoord : Coord(nearest->first);
}

}  // namespace braxel
