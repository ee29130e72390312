#pragma once

#include "protocol/account.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Returns all skins that have shards: pieces, hands and emotes.
std::vector<int> AllSkins(const World& world);
// Returns skins to give shards of, in random order, with those that the player needs first. Shards of the
// others are only useful for trades.
std::vector<int> SkinsToGive(World& world, Uid uid);

// Returns the player's data about one skin, which is added to the list if it is missing.
protodata::AccountSkinData& SkinIn(protodata::S2C_87_get_skin_list& skins, int cid);
// Returns how many more shards would unlock all phases.
int MissingShards(const World& world, const protodata::S2C_87_get_skin_list& skins, int cid);
void AddShards(World& world, Uid uid, int cid, int amount);

// The unlocked shares of all skins, from 0 to 1.
struct Collection {
    float white, black, hands, emotes, total;
};
Collection CollectionOf(const World& world, Uid uid);

// Answers requests about the collection.
void AnswerSkins(World& world);

}  // namespace server
