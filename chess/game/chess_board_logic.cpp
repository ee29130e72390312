#include "chess/game/chess_board_logic.h"

#include <algorithm>

#include "chess/rules/board_representation.h"
#include "chess/rules/fen_utility.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"

namespace braxel {

void ChessBoardLogic::LoadFromBoard(BoardLogic board) {
    m_Logic = std::move(board);
    onBoardChange.Raise();
}

void ChessBoardLogic::LoadFromPGN(std::string_view movetext) {
    BoardLogic board;
    board.LoadPositionFromPGN(movetext);
    LoadFromBoard(std::move(board));
}

void ChessBoardLogic::LoadFromFen(std::string_view fen) {
    BoardLogic board;
    board.LoadPosition(fen);
    LoadFromBoard(std::move(board));
}

void ChessBoardLogic::MakeMove(Move move) {
    m_Logic.value().MakeMove(move);
    onBoardChange.Raise();
}

Move ChessBoardLogic::MakeMove(std::string_view san) {
    const Move move = PGNLoader::MoveFromAlgebraic(Board(), san);
    if (!move.IsInvalid()) MakeMove(move);
    return move;
}

void ChessBoardLogic::UnmakeMove(Move move) {
    if (m_Logic.value().UnmakeMove(move)) onBoardChange.Raise();
}

void ChessBoardLogic::UnmakeMove(std::string_view san) {
    if (MoveCount() == 0) return;
    UnmakeMove(PGNLoader::MoveFromAlgebraic(Board().GetHistoryBoard(MoveCount() - 2), san));
}

int ChessBoardLogic::MoveCount() const {
    return m_Logic ? static_cast<int>(m_Logic->GameMoveHistory().size()) : 0;
}

int ChessBoardLogic::WhiteMoveCount() const {
    return MoveCount() - BlackMoveCount();
}

int ChessBoardLogic::BlackMoveCount() const {
    const bool blackBegan = Board().FirstColor() == Piece::Black;
    return (MoveCount() + (blackBegan ? 1 : 0)) / 2;
}

Move ChessBoardLogic::IndexAtMove(int index) const {
    return index >= 0 && index < MoveCount() ? Board().GameMoveHistory()[index] : Move();
}

std::string ChessBoardLogic::PGN() const {
    return m_Logic ? PGNCreator::CreatePGN(*m_Logic) : "";
}

std::string ChessBoardLogic::PGNNotationFromMove(Move move) const {
    return PGNCreator::NotationFromMove(Board().GetHistoryBoard(MoveCount() - 2), move);
}

BoardLogic ChessBoardLogic::GetHistoryBoard(int index) const {
    return Board().GetHistoryBoard(std::max(index, 0));
}

std::string ChessBoardLogic::FEN() const {
    return m_Logic ? FenUtility::CurrentFen(*m_Logic) : std::string(FenUtility::startFen);
}

const std::map<int, int>& ChessBoardLogic::Square() {
    for (int square = 0; square < 64; ++square) m_Square[square] = Board().Square()[square];
    return m_Square;
}

bool ChessBoardLogic::InCheck() const {
    if (!m_Logic) return false;
    MoveGenerator generator;
    generator.GenerateMoves(*m_Logic);
    return generator.InCheck();
}

bool ChessBoardLogic::IsInCheckmate() const {
    MoveGenerator generator;
    return generator.GenerateMoves(Board()).empty() && generator.InCheck();
}

bool ChessBoardLogic::IsInStalemate() const {
    MoveGenerator generator;
    return generator.GenerateMoves(Board()).empty() && !generator.InCheck();
}

Move ChessBoardLogic::MoveFromAlgebraicString(std::string_view text) const {
    return BoardRepresentation::MoveFromAlgebraicString(Board(), text);
}

}  // namespace braxel
