#pragma once

#include <vector>

#include "protocol/constant.pb.h"

namespace braxel {

// "PackageRewardPanel", which shows the contents of an opened package.
class IPackageReward {
public:
    virtual ~IPackageReward() = default;
    // The reward is already credited. `cid` is the package's row in "PackageConfig".
    virtual void SetReward(const std::vector<protodata::PackageRewardData>& rewards, int cid) = 0;
};

class PackageService {
public:
    // Credits the contents of a package to the player, and shows them.
    void PackageRewardDistribute(const std::vector<protodata::PackageRewardData>& rewards, int cid);
};

}  // namespace braxel
