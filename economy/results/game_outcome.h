#pragma once

#include <string>

#include "protocol/chess.pb.h"

namespace braxel {

// Returns the outcome of a game in the words of the result screens, such as "CHECKMATE".
std::string GetOutcomeText(protodata::OutcomeType outcome);

enum class GameResult { Win, Loss, Draw };
GameResult GetGameResult(protodata::OutcomeType outcome, int selfColor);

// Returns whether there is nothing to show on the reward card.
bool AreRewardsEmpty(const protodata::S2C_57_get_game_reward& reward);

}  // namespace braxel
