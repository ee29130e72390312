#pragma once

#include "chess/rules/board_logic.h"
#include "protocol/constant.pb.h"

namespace server {

// How the rules end a game in this position; NORMAL when it goes on. The board must know the game's moves.
protodata::OutcomeType OutcomeOf(const braxel::BoardLogic& board);
// The side to move has no time left. A king alone can't win by that, for it could never mate.
protodata::OutcomeType OutcomeByTime(const braxel::BoardLogic& board);

}  // namespace server
