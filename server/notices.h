#pragma once

#include <cstdint>

#include "server/world.h"

namespace server {

void KeepNotice(World& world, Uid player, int reply, const google::protobuf::Message& notice);
// Keeps a notice for a player who is away. `List` is the reply that will bring it, once, with the next login
// data.
template <class List>
void KeepNotice(World& world, Uid player, const google::protobuf::Message& notice) {
    KeepNotice(world, player, protodata::MessageId(*List::descriptor()), notice);
}

// Marks something new for the player until it is seen: in the lobby's market, collection or squads, or one of
// the saved games.
void ShowRedDot(World& world, Uid player, protodata::RedDotType type, std::int64_t game = 0);

}  // namespace server
