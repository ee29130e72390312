#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Games that the player is in the middle of.
void GiveRunningGames(World& world, Uid player);

}  // namespace server
