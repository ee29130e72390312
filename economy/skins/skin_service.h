#pragma once

#include "framework/config/look_ups.h"

namespace braxel {

class SkinService {
public:
    // Whether a phase waits for the player to unlock it.
    bool HasSkinLevelsToUnlock(int skinId) const;
    bool HasSkinLevelsToUnlockOfType(ChipType targetType) const;

    void AddSkinChip(int skinId, int count);  // shards; fewer with a negative count
};

}  // namespace braxel
