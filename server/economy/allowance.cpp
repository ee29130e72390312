#include "server/economy/allowance.h"

#include "server/economy/items.h"
#include "server/economy/skins.h"
#include "server/storage/records.pb.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

namespace {

constexpr int kExpPerDay = 600, kCoinsPerDay = 500, kGemsPerDay = 20;

// Gives shards of a single skin, so that the player can complete it sooner.
std::vector<AddSkinData> GiveShards(World& world, Uid uid, int amount) {
    if (amount <= 0) return {};
    AddSkinData gain;
    gain.set_skinid(SkinsToGive(world, uid).front());
    gain.set_addskinchips(amount);
    auto owned = world.players.Load<S2C_87_get_skin_list>(uid);
    gain.set_oldskinchips(SkinIn(owned, gain.skinid()).chips());
    gain.set_newskinchips(gain.oldskinchips() + amount);
    AddItem(world, uid, gain.skinid(), amount);
    return {gain};
}

}  // namespace

Earned Earn(World& world, Uid uid, const Earnings& earnings) {
    auto given = world.players.Load<records::Allowance>(uid);
    if (given.renewal() <= world.now()) given.Clear();
    given.set_renewal((world.now() / kDay + 1) * kDay);

    Earned earned{.amounts = earnings,
                  .shardsBefore = given.shards(),
                  .bonusShardsBefore = given.bonus_shards(),
                  .renewal = given.renewal()};
    Earnings& amounts = earned.amounts;
    earned.expFull = given.exp() >= kExpPerDay;
    earned.coinsFull = given.coins() >= kCoinsPerDay;
    earned.gemsFull = given.gems() >= kGemsPerDay;
    amounts.exp = std::min(amounts.exp, kExpPerDay - given.exp());
    amounts.coins = std::min(amounts.coins, kCoinsPerDay - given.coins());
    amounts.gems = std::min(amounts.gems, kGemsPerDay - given.gems());
    amounts.shards = std::min(amounts.shards, kShardsPerDay - earned.shardsBefore);
    amounts.bonusShards = std::min(amounts.bonusShards, kShardsPerDay - earned.bonusShardsBefore);

    given.set_exp(given.exp() + amounts.exp);
    given.set_coins(given.coins() + amounts.coins);
    given.set_gems(given.gems() + amounts.gems);
    given.set_shards(given.shards() + amounts.shards);
    given.set_bonus_shards(given.bonus_shards() + amounts.bonusShards);
    world.players.Store(uid, given);

    UserData player = world.players.Get(uid);
    player.set_exp(player.exp() + amounts.exp);
    player.set_coins(player.coins() + amounts.coins);
    player.set_diamonds(player.diamonds() + amounts.gems);
    world.players.Save(player);
    earned.shards = GiveShards(world, uid, amounts.shards);
    earned.bonusShards = GiveShards(world, uid, amounts.bonusShards);
    return earned;
}

}  // namespace server
