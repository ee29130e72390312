#pragma once

#include <cstdint>

#include "server/requests.h"

// Inviting people by links, and what is given for it.
namespace server {

struct World;

// Makes the player a friend of whoever has made the link.
Error AcceptFriendLink(World& world, Uid player, std::int64_t link, Uid& maker);

}  // namespace server
