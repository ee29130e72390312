#pragma once

namespace braxel {

// How far the player has got on the level-up train: ConfigeMgr's m_TrainConfigs, whose stops are named by
// cid. Each stop offers two rewards, of which one can be taken.
class TrainService {
public:
    bool HasAnyCanGet() const;  // a reward waits to be taken

    bool Reached(int cid) const;
    bool IsClaimed(int cid) const;
    bool IsLeftRewardClaimed(int cid) const;

    int GetCurrentMaxLevel() const;          // the stop that the player is on the way to, or the last one
    float GetRewardProgress(int cid) const;  // on the way from the stop before, from 0 to 1
    // The same in numbers, "30 / 60".
    int GetLevelCurrentExp(int cid) const;
    int GetNeedExp(int cid) const;
};

}  // namespace braxel
