#pragma once

#include "server/requests.h"

// Trades of simulated players in a player's squads. Each function is one act, and returns false if there was
// nothing to do.
namespace server {

struct World;

bool PostTrade(World& world, Uid player);
bool GiveForPlayersTrade(World& world, Uid player);
bool WithdrawOldTrade(World& world, Uid player);

}  // namespace server
