#pragma once

namespace braxel {

// The amounts earned since the lobby last showed the balance. The lobby's animation starts at the balance
// without them, and then clears them.
struct EarnedRewards {
    static EarnedRewards& Get();

    int CoinsEarned = 0, DiamondsEarned = 0, ShardsEarned = 0;
};

}  // namespace braxel
