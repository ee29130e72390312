#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "chess/rules/move.h"

namespace braxel {

// A move that the player has decided on, be it for the position after `movetext` or, as a premove, for the
// one after the opponent's answer.
struct KeptMove {
    std::int64_t game;
    std::string movetext;
    Move move;
};

// What this device keeps of the signed-in player's moves from one run of the program to the next.
void StoreMoves(const std::vector<KeptMove>& moves);
// Each comes back once.
std::vector<KeptMove> TakeStoredMoves();

}  // namespace braxel
