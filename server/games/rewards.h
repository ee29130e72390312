#pragma once

#include "server/games/games.h"

namespace server {

struct World;

// Made-up players fetch no rewards: their side of a game that has ended is settled at once.
void SettleMadeUpPlayers(World& world, const protodata::GameInfoData& game);

}  // namespace server
