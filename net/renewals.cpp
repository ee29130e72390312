#include "net/renewals.h"

#include <vector>

#include "engine/core/clock.h"
#include "framework/singleton.h"
#include "framework/time_mgr.h"
#include "net/account_repository.h"
#include "net/network_mgr.h"

namespace braxel {
namespace {

constexpr double kRetrySeconds = 5;

struct Renewal {
    std::function<std::int64_t()> moment;
    std::function<void()> fetch;
    double nextTry = 0;
};

struct All : VuvuSingleton<All> {
    std::vector<Renewal> renewals;
};

}  // namespace

void Renewals::On(std::function<std::int64_t()> moment, std::function<void()> fetch) {
    All::Instance().renewals.push_back({std::move(moment), std::move(fetch)});
}

void Renewals::FetchDue() {
    if (!AccountRepository::Instance().Get().IsLoginComplete) return;
    // Requests would pile up while the connection is lost, and one that is waiting may already bring the new
    // data.
    if (NetworkMgr::Instance().HasPending()) return;
    const double now = engine::Clock::Get().RealTime();
    for (Renewal& renewal : All::Instance().renewals) {
        const std::int64_t moment = renewal.moment();
        if (moment == 0 || TimeMgr::Instance().GetOffestSeconds(moment) > 0 || now < renewal.nextTry)
            continue;
        renewal.nextTry = now + kRetrySeconds;
        renewal.fetch();
    }
}

}  // namespace braxel
