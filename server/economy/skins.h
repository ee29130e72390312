#pragma once

#include "protocol/account.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// All skins that there are shards of: pieces, hands and emotes.
std::vector<int> AllSkins(const World& world);
// The skins to give shards of, in random order, but those that the player needs come first. Others are only
// useful for trades.
std::vector<int> SkinsToGive(World& world, Uid uid);

// The player's shards and phases of one skin, which joins the list if it isn't there yet.
protodata::AccountSkinData& SkinIn(protodata::S2C_87_get_skin_list& skins, int cid);
// Whether more shards would unlock another phase.
bool NeedsShards(const World& world, const protodata::S2C_87_get_skin_list& skins, int cid);
void AddShards(World& world, Uid uid, int cid, int amount);

// The shares of all skins that a player has unlocked, from 0 to 1.
struct Collection {
    float white, black, hands, emotes, total;
};
Collection CollectionOf(const World& world, Uid uid);

}  // namespace server
