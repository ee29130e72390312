#pragma once

#include "server/games/games.h"

namespace server {

struct World;

// Whether the player can take one more turn game.
bool HasRoom(World& world, Uid player);
// A turn game, of which the other player is told. Made-up players may invite as well.
protodata::GameInfoData StartTurnGame(World& world, Uid inviter, Uid other);

}  // namespace server
