#pragma once

#include <string>

#include "protocol/chess.pb.h"

namespace braxel {

// The outcome of a game, as the result screens show it.
struct GameOutcome {
    std::string text;  // "CHECKMATE"
    int winner = 0;    // Piece::White, Piece::Black, or 0 for nobody
};
GameOutcome GetGameOutcome(protodata::OutcomeType outcome);

enum class GameResult { Win, Loss, Draw };
GameResult GetGameResult(protodata::OutcomeType outcome, int selfColor);

// Returns whether there is nothing to show on the reward card.
bool AreRewardsEmpty(const protodata::S2C_57_get_game_reward& reward);

}  // namespace braxel
