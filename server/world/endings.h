#pragma once

#include "chess/rules/board_logic.h"
#include "protocol/constant.pb.h"

namespace server {

// Returns how the rules end a game in this position; NORMAL if it continues. The board must contain the
// game's moves.
protodata::OutcomeType OutcomeOf(const braxel::BoardLogic& board);
// Returns the outcome when the side to move has run out of time: a draw if the other side only has its king,
// which can't mate.
protodata::OutcomeType OutcomeByTime(const braxel::BoardLogic& board);

}  // namespace server
