#pragma once

#include <vector>

#include "protocol/constant.pb.h"
#include "protocol/items.h"
#include "server/requests.h"

namespace server {

struct World;

// Books an item as the client does: its id says whether it is coins, gems, experience or shards of a skin.
void AddItem(World& world, Uid uid, int item, int amount);
// False, without a change, when the player has too few of these coins or gems.
bool Pay(World& world, Uid uid, int item, int price);

// Opens a package of the table "PackageConfig" and books what it holds.
std::vector<protodata::PackageRewardData> OpenPackage(World& world, Uid uid, int package);

}  // namespace server
