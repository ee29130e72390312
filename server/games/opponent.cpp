#include "server/games/opponent.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

#include "chess/rules/move_generator.h"

namespace server::Opponent {

using namespace braxel;

namespace {

// By piece type.
constexpr std::array<int, 8> kValues{0, 0, 100, 310, 0, 325, 500, 900};
constexpr int kMate = 100'000;
constexpr int kExchangeDepth = 4;

// Material, and a little for standing in the middle.
int Evaluate(const BoardLogic& board) {
    int score = 0;
    for (int square = 0; square < 64; ++square) {
        const int code = board.Square()[square];
        if (code == Piece::None) continue;
        const int file = square & 7, rank = square >> 3;
        const int toMiddle = std::abs(2 * file - 7) + std::abs(2 * rank - 7);
        const int place = Piece::PieceType(code) == Piece::King ? toMiddle : 14 - toMiddle;
        const int worth = kValues[Piece::PieceType(code)] + 2 * place;
        score += Piece::Colour(code) == board.ColorToMove() ? worth : -worth;
    }
    return score;
}

// The value of the position once the captures are played out.
int Settle(BoardLogic& board, int alpha, int beta, int depth) {
    const int quiet = Evaluate(board);
    if (quiet >= beta || depth == 0) return quiet;
    alpha = std::max(alpha, quiet);
    for (const Move move : MoveGenerator().GenerateMoves(board, false)) {
        board.MakeMove(move);
        const int score = -Settle(board, -beta, -alpha, depth - 1);
        board.UnmakeMove(move);
        if (score >= beta) return score;
        alpha = std::max(alpha, score);
    }
    return alpha;
}

int BestReply(BoardLogic& board) {
    MoveGenerator generator;
    const auto moves = generator.GenerateMoves(board);
    if (moves.empty()) return generator.InCheck() ? -kMate : 0;
    int best = -kMate;
    for (const Move move : moves) {
        board.MakeMove(move);
        best = std::max(best, -Settle(board, -kMate, -best, kExchangeDepth));
        board.UnmakeMove(move);
    }
    return best;
}

}  // namespace

int MaterialLead(const BoardLogic& board) {
    int lead = 0;
    for (const int code : board.Square()) {
        const int value = kValues[Piece::PieceType(code)];
        lead += Piece::Colour(code) == board.ColorToMove() ? value : -value;
    }
    return lead;
}

int Outlook(BoardLogic board) {
    int best = -kMate;
    for (const Move move : MoveGenerator().GenerateMoves(board)) {
        board.MakeMove(move);
        MoveGenerator generator;
        const bool ends = generator.GenerateMoves(board).empty();
        best = std::max(best, !ends                 ? -Settle(board, -kMate, kMate, kExchangeDepth)
                              : generator.InCheck() ? kMate
                                                    : 0);
        board.UnmakeMove(move);
    }
    return best;
}

Move ChooseMove(BoardLogic board, float rating, std::mt19937& random) {
    // What a player misjudges: about two pawns for a beginner, next to nothing for a master.
    std::normal_distribution<double> mistake(0, std::clamp((2000.0 - rating) / 6, 8.0, 250.0));
    Move best;
    double bestScore = -3.0 * kMate;
    for (const Move move : MoveGenerator().GenerateMoves(board)) {
        board.MakeMove(move);
        const double score = -BestReply(board) + mistake(random);
        board.UnmakeMove(move);
        if (score > bestScore) {
            bestScore = score;
            best = move;
        }
    }
    return best;
}

}  // namespace server::Opponent
