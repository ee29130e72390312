#include "server/world/endings.h"

#include "chess/rules/fen_utility.h"
#include "chess/rules/move_generator.h"

namespace server {

using namespace protodata;
using namespace braxel;

namespace {

// Returns a text that is equal for positions with the same possible moves. The en-passant square, which every
// double step leaves in the notation, only matters if a pawn can capture on it.
std::string PositionOf(const BoardLogic& board) {
    const std::string fen = FenUtility::CurrentFen(board);
    const auto counters = fen.rfind(' ', fen.rfind(' ') - 1);
    const auto enPassant = fen.rfind(' ', counters - 1);
    const bool captures = fen[enPassant + 1] != '-' &&
                          std::ranges::any_of(MoveGenerator().GenerateMoves(board, false), [](Move move) {
                              return move.MoveFlag() == Move::Flag::EnPassantCapture;
                          });
    return fen.substr(0, captures ? counters : enPassant);
}

// Returns how often the current position has occurred.
int Repetitions(const BoardLogic& board) {
    const std::string last = PositionOf(board);
    BoardLogic replay;
    replay.LoadStartPosition();
    int count = PositionOf(replay) == last;
    for (const Move move : board.GameMoveHistory()) {
        replay.MakeMove(move);
        count += PositionOf(replay) == last;
    }
    return count;
}

// Returns whether no sequence of moves can lead to mate: there is a single minor piece, or only bishops on
// squares of one colour.
bool IsMaterialInsufficient(const BoardLogic& board) {
    int knights = 0;
    std::array<int, 2> bishops{};
    for (int square = 0; square < 64; ++square) {
        switch (Piece::PieceType(board.Square()[static_cast<std::size_t>(square)])) {
            case Piece::Pawn:
            case Piece::Rook:
            case Piece::Queen:
                return false;
            case Piece::Knight:
                ++knights;
                break;
            case Piece::Bishop:
                ++bishops[static_cast<std::size_t>((square + square / 8) % 2)];
                break;
        }
    }
    return knights == 0 ? bishops[0] == 0 || bishops[1] == 0 : knights == 1 && bishops[0] + bishops[1] == 0;
}

}  // namespace

OutcomeType OutcomeOf(const BoardLogic& board) {
    MoveGenerator generator;
    if (generator.GenerateMoves(board).empty()) {
        if (!generator.InCheck()) return STALEMATE;
        return board.WhiteToMove() ? BLCAK_CHECKMATE : WHITE_CHECKMATE;
    }
    if (IsMaterialInsufficient(board)) return INSUFFICIENT_MATERIAL;
    if (board.FiftyMoveCounter() >= 100) return FIFTY_MOVE_RULE;
    // Each move takes longer than the one before, since the server replays the whole game. The draw counts as
    // agreed, since no rule of chess covers it.
    constexpr std::size_t kMaxPlies = 2000;
    if (board.GameMoveHistory().size() >= kMaxPlies) return DRAW_OFFER;
    // Between the first and the third occurrence of a position there are at least eight half-moves, none of
    // them a capture or a pawn move.
    return board.FiftyMoveCounter() >= 8 && Repetitions(board) >= 3 ? THREEFOLD_REPETITION : NORMAL;
}

OutcomeType OutcomeByTime(const BoardLogic& board) {
    const auto left = std::ranges::count(board.Square(), board.OpponentColor(), Piece::Colour);
    if (left == 1) return INSUFFICIENT_MATERIAL;
    return board.WhiteToMove() ? WHITE_TIME_OUT : BLACK_TIME_OUT;
}

}  // namespace server
