#pragma once

#include "server/requests.h"

// Inviting people by links, and what is given for it.
namespace server {

struct World;

// Makes the player a friend of whoever has made a link for that.
Error FollowInvitation(World& world, Uid player, Uid maker);

}  // namespace server
