#include "economy/results/game_outcome.h"

#include "chess/rules/piece.h"
#include "protocol/outcomes.h"

namespace braxel {

using namespace protodata;

std::string GetOutcomeText(OutcomeType outcome) {
    switch (outcome) {
        case BLCAK_CHECKMATE:
        case WHITE_CHECKMATE:
            return "CHECKMATE";
        case STALEMATE:
            return "STALEMATE";
        case BLACK_RESIGNATION:
        case WHITE_RESIGNATION:
            return "OPPONENT RESIGNED";
        case DRAW_OFFER:
            return "MUTUAL AGREEMENT";
        case THREEFOLD_REPETITION:
            return "3X REPETITION";
        case FIVEFOLD_REPETITION:
            return "5X REPETITION";
        case FIFTY_MOVE_RULE:
            return "50 MOVE RULE";
        case SEVENTY_FIVE_MOVE_RULE:
            return "75 MOVE RULE";
        case INSUFFICIENT_MATERIAL:
            return "INSUFFICIENT MATERIAL";
        case BLACK_TIME_OUT:
        case WHITE_TIME_OUT:
            return "TIMED OUT";
        default:
            return {};
    }
}

GameResult GetGameResult(OutcomeType outcome, int selfColor) {
    const Winner winner = WinnerOf(outcome);
    if (winner == Winner::None) return GameResult::Draw;
    return (winner == Winner::White) == (selfColor == Piece::White) ? GameResult::Win : GameResult::Loss;
}

bool AreRewardsEmpty(const S2C_57_get_game_reward& reward) {
    return reward.addcoins() <= 0 && reward.exp() <= 0 && reward.adddiamonds() <= 0 &&
           reward.addskinlist().empty() && reward.subaddskinlist().empty();
}

}  // namespace braxel
