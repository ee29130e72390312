#pragma once

#include <functional>

#include "protocol/chess.pb.h"
#include "protocol/items.h"
#include "protocol/map.pb.h"

namespace braxel {

// Books what the server has given on the player. The screens that show it come after that.
class RewardService {
public:
    // What an item's id says of it: the first id of each kind.
    enum class RewardType {
        Coin = protodata::kCoins,
        Diamond = protodata::kGems,
        Exp = protodata::kExperience,
        PieceSkin = protodata::kFirstPieces,
        HandSkin = protodata::kFirstHand,
        EmoteSkin = protodata::kFirstEmote,
        Piggy = protodata::kPiggy,
        Package = protodata::kFirstPackage,
    };
    static RewardType GetRewardType(int itemID);

    void RewardDistribute(int cid, int count);  // packages and the piggy bank give nothing by themselves
    void PuzzleRewardDistribute(const protodata::S2C_313_get_boss_progress_reward& data);
    void LessonRewardDistribute(const protodata::S2C_417_complete_lesson& data);
    void LessonRewardDistribute(const protodata::S2C_421_complete_skill_star& data);

    // Claims. `onRefused` follows when the server gives nothing.
    void GetTrainReward(int cid, bool isLeft, std::function<void()> onRefused = {});
    void GetInviteReward(int cid);  // marked as taken at once, and no longer after a refusal
    void GetLevelReward(int level, int index, std::function<void()> onEnd = {});  // one of three, from 0
};

}  // namespace braxel
