#pragma once

#include <cstdint>
#include <functional>

namespace braxel {

// Buys market offers. The balance changes when the server confirms; `onEnd` receives whether it did. No
// request is sent if the player can't pay or the offer is gone.
class MarketService {
public:
    using OnEnd = std::function<void(bool)>;

    void BuyChip(std::int64_t uid, OnEnd onEnd);
    void BuyPackage(std::int64_t uid, OnEnd onEnd);
    // `onEnd` is called when the new list has arrived.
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
