#pragma once

#include <cstdint>
#include <vector>

#include "protocol/chess.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// What a game, a boss stage or a lesson is worth.
struct Earnings {
    int exp = 0, coins = 0, gems = 0;
    // Skin shards of the daily row and of the bonus row.
    int shards = 0, bonusShards = 0;
};

// What is left of it under the player's daily allowance.
struct Earned {
    Earnings amounts;
    bool expFull = false, coinsFull = false, gemsFull = false;
    std::vector<protodata::AddSkinData> shards, bonusShards;
    // Given on this day before.
    int shardsBefore = 0, bonusShardsBefore = 0;
    std::int64_t renewal = 0;
};
inline constexpr int kShardsPerDay = 10;

// Books what the allowance lets through.
Earned Earn(World& world, Uid uid, const Earnings& earnings);

// The same, told in one of the reward replies, whose fields are alike.
template <class Reply>
void Earn(World& world, Uid uid, const Earnings& earnings, Reply& reply) {
    const Earned earned = Earn(world, uid, earnings);
    reply.set_exp(earned.amounts.exp);
    reply.set_addcoins(earned.amounts.coins);
    reply.set_adddiamonds(earned.amounts.gems);
    reply.set_dailyexpfull(earned.expFull);
    reply.set_dailycoinsfull(earned.coinsFull);
    reply.set_dailydiamondsfull(earned.gemsFull);
    reply.mutable_addskinlist()->Assign(earned.shards.begin(), earned.shards.end());
    reply.mutable_subaddskinlist()->Assign(earned.bonusShards.begin(), earned.bonusShards.end());
    reply.set_dailyaddskinindex(earned.shardsBefore);
    reply.set_subdailyaddskinindex(earned.bonusShardsBefore);
    reply.set_dailyaddskinmax(kShardsPerDay);
    reply.set_refreshtime(earned.renewal);
}

}  // namespace server
