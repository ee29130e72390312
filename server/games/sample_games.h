#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Adds running and finished games, some of them saved and pinned, for developers and tests.
void AddSampleGames(World& world, Uid player);

}  // namespace server
