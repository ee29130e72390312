#pragma once

#include <cstdint>
#include <vector>

#include "protocol/chess.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// The reward for a game, a boss stage or a lesson.
struct Earnings {
    int exp = 0, coins = 0, gems = 0;
    // Shards of skins: in the daily row and in the bonus row.
    int shards = 0, bonusShards = 0;
};

// The part of a reward that the daily limits allow.
struct Earned {
    Earnings amounts;
    bool expFull = false, coinsFull = false, gemsFull = false;
    std::vector<protodata::AddSkinData> shards, bonusShards;
    // The shards that the player got earlier on the same day.
    int shardsBefore = 0, bonusShardsBefore = 0;
    std::int64_t renewal = 0;
};
inline constexpr int kShardsPerDay = 10;

// Credits the part that the daily limits allow.
Earned Earn(World& world, Uid uid, const Earnings& earnings);

// The same, but also fills one of the reward replies, which have the same fields.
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
