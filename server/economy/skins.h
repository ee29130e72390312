#pragma once

#include "server/requests.h"

namespace server {

struct World;

// The shares of all skins that a player has unlocked, from 0 to 1.
struct Collection {
    float white, black, hands, emotes, total;
};
Collection CollectionOf(const World& world, Uid uid);

}  // namespace server
