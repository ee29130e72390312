#pragma once

#include "protocol/chess.pb.h"

namespace braxel {

// Books what the server has given on the player. The screens that show it come after that.
class RewardService {
public:
    void PuzzleRewardDistribute(const protodata::S2C_313_get_boss_progress_reward& data);
};

}  // namespace braxel
