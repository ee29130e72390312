#include "economy/market/market_repository.h"

#include <algorithm>

#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {
namespace {

template <class Request, class Status>
void Refresh(MarketOffers& offers, MarketRepository::OnEnd onEnd) {
    NetworkMgr::Instance().Send(
        SignedRequest<Request>(),
        [&offers, onEnd](const Status& status) {
            offers.Set(status);
            if (onEnd) onEnd(true);
            offers.onChange.Raise();
        },
        [onEnd](Error) {
            if (onEnd) onEnd(false);
        });
}

}  // namespace

protodata::MarketItem* MarketOffers::Find(std::int64_t uid) {
    const auto item = std::ranges::find(items_, uid, [](const auto& offer) { return offer.uid(); });
    return item == items_.end() ? nullptr : &*item;
}

void MarketRepository::RefreshChipItems(OnEnd onEnd) {
    Refresh<protodata::C2S_144_get_chips_market_status, protodata::S2C_145_get_chips_market_status>(
        m_Chips, std::move(onEnd));
}

void MarketRepository::RefreshPackageItems(OnEnd onEnd) {
    Refresh<protodata::C2S_148_get_package_market_status, protodata::S2C_149_get_package_market_status>(
        m_Packages, std::move(onEnd));
}

}  // namespace braxel
