#pragma once

#include "framework/observable_dictionary.h"
#include "framework/singleton.h"
#include "protocol/account.pb.h"

namespace braxel {

// The stops of the level-up train at which the player has claimed a reward.
class TrainRepository : public VuvuSingleton<TrainRepository> {
public:
    struct ClaimedReward {
        bool claimed = false;
        bool leftRewardClaimed = false;  // only one of the two can be claimed

        bool operator==(const ClaimedReward&) const = default;
    };

    void Init(const protodata::S2C_91_get_train_status& status);
    void Refresh();  // asks the server

    ObservableDictionary<int, ClaimedReward> m_StatusList;  // by the stop's cid

private:
    void Store(const protodata::S2C_91_get_train_status& status);
};

}  // namespace braxel
