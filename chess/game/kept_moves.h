#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {

// A move that the player has chosen: either for the position after `movetext`, or as a premove for the
// position after the opponent's reply.
struct KeptMove {
    std::int64_t game;
    std::string movetext;
    Move move;
};

// Stores the signed-in player's unsent moves on this device, for the next start of the program.
void StoreMoves(const std::vector<KeptMove>& moves);
// Returns each stored move once.
std::vector<KeptMove> TakeStoredMoves();

}  // namespace braxel
