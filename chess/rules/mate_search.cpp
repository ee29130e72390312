#include "chess/rules/mate_search.h"

#include <tuple>

#include "chess/rules/bitboard.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/precomputed_move_data.h"

namespace braxel {

std::vector<Move> MateSearch::Moves() const {
    auto moves = MoveGenerator().GenerateMoves(board_);
    std::erase_if(moves, [this](Move move) {
        const bool isMinor = move.IsPromotion() && move.PromotionPieceType() != Piece::Queen;
        return !Contains(squares_, move.TargetSquare()) || (isMinor && promotions_ == Promotions::ToQueen);
    });
    return moves;
}

// Searches outward from the king. Most positions are decided here, long before the move generator would have
// found all attacks.
bool MateSearch::InCheck() const {
    using namespace PrecomputedMoveData;
    const int own = board_.ColorToMoveIndex(), opponent = board_.OpponentColor();
    if (!board_.HasKing(own)) return false;
    const auto& pieces = board_.Square();
    const int king = board_.KingSquare(own);
    for (int direction = 0; direction < 8; ++direction) {
        int square = king;
        for (int n = numSquaresToEdge[king][direction]; n > 0; --n) {
            square += directionOffsets[direction];
            const int code = pieces[square];
            if (code == Piece::None) continue;
            if (Piece::IsColour(code, opponent) &&
                (direction < 4 ? Piece::IsRookOrQueen(code) : Piece::IsBishopOrQueen(code))) {
                return true;
            }
            break;
        }
    }
    for (const int square : board_.GetPieceList(Piece::Knight, 1 - own)) {
        if (Contains(knightMoves[square].bitboard, king)) return true;
    }
    for (const int square : board_.GetPieceList(Piece::Pawn, 1 - own)) {
        if (Contains(pawnAttackBitboards[square][1 - own], king)) return true;
    }
    return false;
}

bool MateSearch::IsMated() const {
    return InCheck() && Moves().empty();
}

std::optional<MateSearch::Mate> MateSearch::FindMate(int within) {
    for (int moves = 1; moves <= within; ++moves) {
        if (const auto mating = MatingMoves(moves); !mating.empty()) return Mate{mating.front(), moves};
    }
    return {};
}

std::vector<Move> MateSearch::MatingMoves(int within) {
    std::vector<Move> mating;
    for (const Move move : Moves()) {
        board_.MakeMove(move);
        if (IsLost(within - 1)) mating.push_back(move);
        board_.UnmakeMove(move);
    }
    return mating;
}

Move MateSearch::BestReply(int whiteMovesLeft) {
    Move best;
    std::tuple<int, int, int> bestValue;
    for (const Move move : Moves()) {
        const int captured = Piece::PieceType(board_.Square()[move.TargetSquare()]);
        board_.MakeMove(move);
        const auto mate = FindMate(whiteMovesLeft);
        const int length = mate ? mate->moves : whiteMovesLeft + 1;
        const int ways = mate ? static_cast<int>(MatingMoves(mate->moves).size()) : 0;
        board_.UnmakeMove(move);
        const std::tuple value(length, -ways, captured);
        if (best.IsInvalid() || value > bestValue) {
            best = move;
            bestValue = value;
        }
    }
    return best;
}

bool MateSearch::CanMate(int within) {
    for (const Move move : Moves()) {
        board_.MakeMove(move);
        const bool isLost = IsLost(within - 1);
        board_.UnmakeMove(move);
        if (isLost) return true;
    }
    return false;
}

bool MateSearch::IsLost(int whiteMovesLeft) {
    if (whiteMovesLeft <= 0) return IsMated();
    auto replies = Moves();
    if (replies.empty()) return InCheck();

    Move& refutation = refutations_[std::min<std::size_t>(whiteMovesLeft, refutations_.size() - 1)];
    if (const auto known = std::ranges::find(replies, refutation); known != replies.end()) {
        std::iter_swap(replies.begin(), known);
    }
    for (const Move reply : replies) {
        board_.MakeMove(reply);
        const bool holds = !CanMate(whiteMovesLeft);
        board_.UnmakeMove(reply);
        if (!holds) continue;
        refutation = reply;
        return false;
    }
    return true;
}

}  // namespace braxel
