#pragma once

#include "protocol/account.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Of pieces, hands and emotes: all that shards can be of.
std::vector<int> AllSkins(const World& world);
// Those with a phase that needs shards.
std::vector<int> CollectableSkins(const World& world);

// The player's shards and phases of one skin, which joins the list if it isn't there yet.
protodata::AccountSkinData& SkinIn(protodata::S2C_87_get_skin_list& skins, int cid);

// A phase of the skin needs more shards than `before`, but no more than `after`.
bool HasPhaseBetween(const World& world, int cid, int before, int after);

// The shares of all skins that a player has unlocked, from 0 to 1.
struct Collection {
    float white, black, hands, emotes, total;
};
Collection CollectionOf(const World& world, Uid uid);

}  // namespace server
