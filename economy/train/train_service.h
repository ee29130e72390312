#pragma once

namespace braxel {

// The player's progress on the level-up train. Its stops are the rows of ConfigeMgr's m_TrainConfigs,
// identified by cid. Each stop offers two rewards, of which one can be claimed.
class TrainService {
public:
    bool HasAnyCanGet() const;  // whether a reward can be claimed

    bool Reached(int cid) const;
    bool IsClaimed(int cid) const;
    bool IsLeftRewardClaimed(int cid) const;

    int GetCurrentMaxLevel() const;          // the next stop to reach, or the last one
    float GetRewardProgress(int cid) const;  // progress from the previous stop, between 0 and 1
    // The same as numbers, such as "30 / 60".
    int GetLevelCurrentExp(int cid) const;
    int GetNeedExp(int cid) const;
};

}  // namespace braxel
