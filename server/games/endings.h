#pragma once

#include "chess/rules/board_logic.h"
#include "protocol/constant.pb.h"

namespace server {

// How the rules end a game in this position; NORMAL when it goes on. The board must know the game's moves.
protodata::OutcomeType OutcomeOf(const braxel::BoardLogic& board);
// The outcome when the side to move has run out of time: a draw if the other side has only its king, which
// can't mate.
protodata::OutcomeType OutcomeByTime(const braxel::BoardLogic& board);

}  // namespace server
