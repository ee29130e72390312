#pragma once

#include <cstdint>
#include <functional>

namespace braxel {

// Buys on the market. Prices and goods are booked when the server agrees. `onEnd` is told whether it did;
// without the money, or for an offer that is gone, nothing is asked.
class MarketService {
public:
    using OnEnd = std::function<void(bool)>;

    static constexpr int kRenewalPrice = 25;  // gems

    void BuyChip(std::int64_t uid, OnEnd onEnd);
    void BuyPackage(std::int64_t uid, OnEnd onEnd);
    // `onEnd` comes when the new list is there.
    void RefreshChipsMarket(OnEnd onEnd);
    void RefreshPackageMarket(OnEnd onEnd);
};

// "PiggyRewardPanel" and "LuckCatRewardPanel", which show the coins of an opened bank.
class ICoinReward {
public:
    virtual ~ICoinReward() = default;
    virtual void SetCoins(int coins) = 0;
};

}  // namespace braxel
