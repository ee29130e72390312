#include "server/economy/items.h"

#include <algorithm>

#include "server/economy/skins.h"
#include "server/world/world.h"

namespace server {

using namespace protodata;

void AddItem(World& world, Uid uid, int item, int amount) {
    if (item >= kPiggy) return;
    if (item >= kFirstPieces) return AddShards(world, uid, item, amount);
    UserData player = world.players.Get(uid);
    if (item >= kExperience) {
        player.set_exp(std::max(0, player.exp() + amount));
    } else if (item >= kGems) {
        player.set_diamonds(std::max(0, player.diamonds() + amount));
    } else {
        player.set_coins(std::max(0, player.coins() + amount));
    }
    world.players.Save(player);
}

bool Pay(World& world, Uid uid, int item, int price) {
    const UserData player = world.players.Get(uid);
    if ((item == kGems ? player.diamonds() : player.coins()) < price) return false;
    AddItem(world, uid, item, -price);
    return true;
}

std::vector<PackageRewardData> OpenPackage(World& world, Uid uid, int package) {
    const auto& rows = world.tables["PackageConfig"];
    const auto row =
        std::find_if(rows.begin(), rows.end(), [&](const auto& one) { return one.at("cid") == package; });
    if (row == rows.end()) throw std::out_of_range("no package " + std::to_string(package));
    const auto between = [&](const char* least, const char* most) {
        return std::uniform_int_distribution<int>(row->at(least), row->at(most))(world.random);
    };

    std::vector<PackageRewardData> rewards;
    const auto add = [&](RewardType type, int amount, int skin, int item) {
        if (amount <= 0) return;
        PackageRewardData& reward = rewards.emplace_back();
        reward.set_type(type);
        reward.set_index(amount);
        reward.set_skinid(skin);
        AddItem(world, uid, item, amount);
    };
    add(Gold, between("gold_min", "gold_max"), 0, kCoins);
    add(Diamond, between("diamonds_min", "diamonds_max"), 0, kGems);
    // The shards belong to one, two or three skins.
    const auto skins = SkinsToGive(world, uid);
    const auto owned = world.players.Load<S2C_87_get_skin_list>(uid);
    const auto needed =
        std::ranges::count_if(skins, [&](int skin) { return MissingShards(world, owned, skin) > 0; });
    int left = between("chips_min", "chips_max");
    for (int kinds = std::clamp(left / 5, 1, std::clamp(static_cast<int>(needed), 1, 3)); kinds > 0;
         --kinds) {
        const int amount = kinds == 1 ? left : left / kinds;
        const int skin = skins[static_cast<std::size_t>(kinds) - 1];
        left -= amount;
        add(SKIN, amount, skin, skin);
    }
    return rewards;
}

}  // namespace server
