#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Counts a hint in a puzzle. Fails if the player has none left.
Error TakeHint(World& world, Uid uid);

}  // namespace server
