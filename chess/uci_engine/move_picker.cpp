#include "chess/uci_engine/move_picker.h"

#include <utility>

#include "chess/uci_engine/weights.h"

namespace uci_engine {

MovePicker::MovePicker(const Position& position, const MoveHistory& history, const Hints& hints)
    : position_(position), history_(history), hints_(hints), capturesOnly_(false) {
    captureCount_ = position.GenerateMoves(moves_);
    if (hints_.best && !moves_.Contains(hints_.best)) hints_.best = Move();
}

MovePicker::MovePicker(const Position& position, const MoveHistory& history, Move best)
    : position_(position), history_(history), capturesOnly_(true) {
    position.GenerateCaptures(moves_);
    captureCount_ = moves_.Size();
    if (moves_.Contains(best)) hints_.best = best;
}

void MovePicker::ScoreCaptures() {
    for (int i = 0; i < captureCount_; ++i) {
        const Move move = moves_[i];
        const PieceType captured = position_.TypeOn(move.To());
        int score = 16 * exchangeValues[captured] +
                    history_.capture[position_.TypeOn(move.From())][move.To()][captured] / 4;
        if (move.GetKind() == Move::Promotion) score += move.PromotionType() == Queen ? 16000 : -16000;
        scores_[i] = score;
    }
}

void MovePicker::ScoreQuiets() {
    const auto& quiet = history_.quiet[position_.SideToMove()];
    for (int i = captureCount_; i < moves_.Size(); ++i) {
        const Move move = moves_[i];
        const PieceType type = position_.TypeOn(move.From());
        int score = quiet[move.From()][move.To()];
        if (hints_.reply) score += (*hints_.reply)[type][move.To()];
        if (hints_.followUp) score += (*hints_.followUp)[type][move.To()];
        if (move == hints_.killers[0]) score += 40000;
        if (move == hints_.killers[1]) score += 30000;
        scores_[i] = score;
    }
}

Move MovePicker::TakeBest(int end) {
    int best = next_;
    for (int i = next_ + 1; i < end; ++i) {
        if (scores_[i] > scores_[best]) best = i;
    }
    const Move move = moves_[best];
    moves_.Swap(best, next_);
    std::swap(scores_[best], scores_[next_]);
    ++next_;
    return move;
}

Move MovePicker::Next() {
    switch (stage_) {
        case Stage::Best:
            stage_ = Stage::ScoreCaptures;
            if (hints_.best) return hints_.best;
            [[fallthrough]];
        case Stage::ScoreCaptures:
            ScoreCaptures();
            stage_ = Stage::Captures;
            [[fallthrough]];
        case Stage::Captures:
            while (next_ < captureCount_) {
                const Move move = TakeBest(captureCount_);
                if (move == hints_.best) continue;
                if (position_.ExchangeWins(move, 0)) return move;
                // The slots before the next move are free again, and store losing captures for later.
                moves_.Swap(losing_++, next_ - 1);
            }
            if (capturesOnly_) {
                stage_ = Stage::End;
                return Move();
            }
            stage_ = Stage::ScoreQuiets;
            [[fallthrough]];
        case Stage::ScoreQuiets:
            ScoreQuiets();
            next_ = captureCount_;
            stage_ = Stage::Quiets;
            [[fallthrough]];
        case Stage::Quiets:
            while (!skipQuiets_ && next_ < moves_.Size()) {
                const Move move = TakeBest(moves_.Size());
                if (move != hints_.best) return move;
            }
            stage_ = Stage::LosingCaptures;
            [[fallthrough]];
        case Stage::LosingCaptures:
            if (nextLosing_ < losing_) return moves_[nextLosing_++];
            stage_ = Stage::End;
            [[fallthrough]];
        case Stage::End:
            break;
    }
    return Move();
}

}  // namespace uci_engine
