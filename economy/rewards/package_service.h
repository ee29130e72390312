#pragma once

#include <vector>

#include "protocol/constant.pb.h"

namespace braxel {

// "PackageRewardPanel", which shows what an opened package held.
class IPackageReward {
public:
    virtual ~IPackageReward() = default;
    // Booked already. `cid` is the package's row in "PackageConfig".
    virtual void SetReward(const std::vector<protodata::PackageRewardData>& rewards, int cid) = 0;
};

class PackageService {
public:
    // Books what a package held on the player, and shows it.
    void PackageRewardDistribute(const std::vector<protodata::PackageRewardData>& rewards, int cid);
};

}  // namespace braxel
