#pragma once

#include <vector>

#include "protocol/constant.pb.h"
#include "protocol/items.h"
#include "server/requests.h"

namespace server {

struct World;

// Credits an item like the client does. Its id tells whether it is coins, gems, experience or shards of a
// skin.
void AddItem(World& world, Uid uid, int item, int amount);
// Returns false, and changes nothing, if the player has too few coins or gems.
bool Pay(World& world, Uid uid, int item, int price);

// Opens a package of the table "PackageConfig", and credits its contents.
std::vector<protodata::PackageRewardData> OpenPackage(World& world, Uid uid, int package);

}  // namespace server
