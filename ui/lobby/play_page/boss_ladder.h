#pragma once

#include <string>
#include <vector>

#include "player/player_entity.h"

namespace braxel {

// Where a player stands on the ladder of puzzle bosses, as the Play page tells it.

std::string GetPuzzleBossName(const PlayerEntity& player);

struct BossProgress {
    std::vector<float> segments;  // from 0 to 1: the stages of a tier, or the puzzles of the last one
    int current = 0;              // the one that the player is at
};
BossProgress GetBossProgress(const PlayerEntity& player);

}  // namespace braxel
