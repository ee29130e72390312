#pragma once

#include "server/world/world.h"

namespace server {

// A world with all features of the game and its first inhabitants.
struct GameWorld : World {
    explicit GameWorld(const Options& options);
};

}  // namespace server
