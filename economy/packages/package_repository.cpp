#include "economy/packages/package_repository.h"

#include <algorithm>

#include "framework/time_mgr.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

using namespace protodata;

void PackageRepository::Init() {
    NetworkMgr::Instance().Send(
        SignedRequest<C2S_82_get_package_list>(), [this](const S2C_83_get_package_list& reply) {
            NormalPackageList.assign(reply.packagelist().begin(), reply.packagelist().end());
            SubPackageList.assign(reply.subpackagelist().begin(), reply.subpackagelist().end());
        });
}

void PackageRepository::DeliverPackage(std::int64_t uid) {
    NetworkMgr::Instance().Send(SignedRequest<C2S_344_deliver_package>(uid),
                                [this](const S2C_345_deliver_package& reply) {
                                    for (Packages* row : {&NormalPackageList, &SubPackageList}) {
                                        for (PackageData& package : *row) {
                                            if (package.uid() == reply.packagedata().uid())
                                                package = reply.packagedata();
                                        }
                                    }
                                });
}

std::vector<PackageItemState> PackageRepository::StatesOf(const Packages& row, std::size_t places,
                                                          bool byHand) {
    std::vector<PackageItemState> states(places, PackageItemState::Empty);
    bool isDelivering = false;
    std::size_t next = 0;  // the slot after the last delivered one
    for (std::size_t i = 0; i < std::min(places, row.size()); ++i) {
        const bool waits = byHand && row[i].opentime() == 0;
        if (!waits && TimeMgr::Instance().GetOffestSeconds(row[i].opentime()) < 1) {
            states[i] = PackageItemState::Delivered;
            next = i + 1;
        } else if (waits || isDelivering) {
            states[i] = byHand && i == next ? PackageItemState::ReadyForDelivery
                                            : PackageItemState::QueuedForDelivery;
        } else {
            states[i] = PackageItemState::Delivering;
            isDelivering = true;
        }
    }
    return states;
}

}  // namespace braxel
