#include "lobby/rewards/reward_counts.h"

#include <algorithm>

namespace braxel {
namespace {

int Count(int earned, int minEarned, int maxEarned, const engine::Curve& curve, int fewest, int most) {
    if (earned <= 0) return 0;
    const float share =
        curve(static_cast<float>(std::clamp(earned, minEarned, maxEarned)) / static_cast<float>(maxEarned));
    return fewest + static_cast<int>(static_cast<float>(most - fewest) * std::clamp(share, 0.f, 1.f));
}

}  // namespace

RewardCounts::RewardCounts(const EarnedRewards& earned, const Limits& limits)
    : diamonds(std::clamp(earned.DiamondsEarned, 0, limits.maxEarnedDiamonds)),
      shards(Count(earned.ShardsEarned, limits.minEarnedShards, limits.maxEarnedShards,
                   limits.shardsAmountAnimationCurve, limits.minShards, limits.maxShards)) {
    const int places = std::max(limits.maximumNumberOfElements - diamonds - shards, 0);
    coins = std::min(places, Count(earned.CoinsEarned, limits.minEarnedCoins, limits.maxEarnedCoins,
                                   limits.coinsAmountAnimationCurve, limits.minCoins, limits.maxCoins));
}

}  // namespace braxel
