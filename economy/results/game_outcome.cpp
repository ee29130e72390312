#include "economy/results/game_outcome.h"

#include "chess/rules/piece.h"

namespace braxel {

using namespace protodata;

GameOutcome GetGameOutcome(OutcomeType outcome) {
    switch (outcome) {
        case BLCAK_CHECKMATE:
            return {"CHECKMATE", Piece::Black};
        case WHITE_CHECKMATE:
            return {"CHECKMATE", Piece::White};
        case STALEMATE:
            return {"STALEMATE"};
        case BLACK_RESIGNATION:
            return {"OPPONENT RESIGNED", Piece::White};
        case WHITE_RESIGNATION:
            return {"OPPONENT RESIGNED", Piece::Black};
        case DRAW_OFFER:
            return {"MUTUAL AGREEMENT"};
        case THREEFOLD_REPETITION:
            return {"3X REPETITION"};
        case FIVEFOLD_REPETITION:
            return {"5X REPETITION"};
        case FIFTY_MOVE_RULE:
            return {"50 MOVE RULE"};
        case SEVENTY_FIVE_MOVE_RULE:
            return {"75 MOVE RULE"};
        case INSUFFICIENT_MATERIAL:
            return {"INSUFFICIENT MATERIAL"};
        case BLACK_TIME_OUT:
            return {"TIMED OUT", Piece::White};
        case WHITE_TIME_OUT:
            return {"TIMED OUT", Piece::Black};
        default:
            return {};
    }
}

GameResult GetGameResult(OutcomeType outcome, int selfColor) {
    const int winner = GetGameOutcome(outcome).winner;
    if (winner == 0) return GameResult::Draw;
    return winner == selfColor ? GameResult::Win : GameResult::Loss;
}

bool AreRewardsEmpty(const S2C_57_get_game_reward& reward) {
    return reward.addcoins() <= 0 && reward.exp() <= 0 && reward.adddiamonds() <= 0 &&
           reward.addskinlist().empty() && reward.subaddskinlist().empty();
}

}  // namespace braxel
