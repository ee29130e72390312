#include "economy/earnings/earned_rewards.h"

namespace braxel {

EarnedRewards& EarnedRewards::Get() {
    static EarnedRewards rewards;
    return rewards;
}

}  // namespace braxel
