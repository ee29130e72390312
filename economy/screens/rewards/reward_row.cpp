#include "economy/screens/rewards/reward_row.h"

#include <algorithm>

#include "engine/scene/component_types.h"
#include "framework/time_mgr.h"

namespace braxel {

REGISTER_COMPONENT(RewardRow);

int RewardRow::ShowShards(const std::vector<Shards>& shards, int before) {
    constexpr float kFirst = 0.2f, kStep = 0.15f;
    int number = before;
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const Slot& slot = slots_[i];
        const float delay = kFirst + kStep * static_cast<float>(number++);
        const bool isFilled = i < shards.size();
        slot.item->GetObject().SetActive(isFilled);
        slot.empty->GetObject().SetActive(!isFilled);
        if (isFilled) {
            slot.item->Set(shards[i].skin, shards[i].amount, delay, shards[i].gainedAfter);
        } else {
            slot.empty->PlayAnimation("In", delay);
        }
    }
    return static_cast<int>(slots_.size());
}

void RewardRow::ShowLimit(std::int64_t refreshTime) {
    slotsRoot_->SetActive(false);
    limit_->SetActive(true);
    const int left = TimeMgr::Instance().GetOffestSeconds(refreshTime);
    clock_->GetObject().SetActive(left > 0);
    clock_->SetClockTime(std::max(left, 0), {});
}

}  // namespace braxel
