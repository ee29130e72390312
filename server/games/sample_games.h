#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Games in the middle, and finished ones of which some are saved and pinned: for developers and tests.
void AddSampleGames(World& world, Uid player);

}  // namespace server
