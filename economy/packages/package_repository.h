#pragma once

#include <vector>

#include "framework/singleton.h"
#include "protocol/account.pb.h"

namespace braxel {

// The state of a slot for a package.
enum class PackageItemState { Empty, QueuedForDelivery, ReadyForDelivery, Delivering, Delivered };

// Packages that take some hours to be delivered before they can be opened, in two rows. The server doesn't
// send any yet.
class PackageRepository : public VuvuSingleton<PackageRepository> {
public:
    using Packages = std::vector<protodata::PackageData>;

    void Init();
    void DeliverPackage(std::int64_t uid);

    // Returns the state of each slot in a row. With `byHand` the player starts each delivery; otherwise they
    // start in sequence.
    static std::vector<PackageItemState> StatesOf(const Packages& row, std::size_t places, bool byHand);

    Packages NormalPackageList, SubPackageList;
};

}  // namespace braxel
