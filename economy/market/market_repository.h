#pragma once

#include <functional>
#include <set>
#include <vector>

#include "engine/core/event.h"
#include "framework/singleton.h"
#include "protocol/market.pb.h"

namespace braxel {

// One of the market's two lists of offers, as the server told it last. The server renews it at a certain
// moment, and for gems at any time.
class MarketOffers {
public:
    const std::vector<protodata::MarketItem>& Items() const { return items_; }
    // None when the list has been renewed meanwhile.
    protodata::MarketItem* Find(std::int64_t uid);
    std::int64_t RefreshTime() const { return refreshTime_; }

    template <class Status>
    void Set(const Status& status) {
        refreshTime_ = status.refreshtime();
        items_.assign(status.itemlist().begin(), status.itemlist().end());
    }

    engine::Event<> onChange;
    std::set<std::int64_t> inPurchase;  // offers whose purchase the server hasn't answered yet

private:
    std::vector<protodata::MarketItem> items_;
    std::int64_t refreshTime_ = 0;
};

class MarketRepository : public VuvuSingleton<MarketRepository> {
public:
    // Told whether there is a new list.
    using OnEnd = std::function<void(bool)>;
    void RefreshChipItems(OnEnd onEnd = {});
    void RefreshPackageItems(OnEnd onEnd = {});

    MarketOffers m_Chips;  // shards of skins, and a piggy bank
    MarketOffers m_Packages;
};

}  // namespace braxel
