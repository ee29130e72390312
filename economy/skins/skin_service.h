#pragma once

#include "framework/config/look_ups.h"

namespace braxel {

class SkinService {
public:
    // Whether a phase waits for the player to unlock it.
    bool HasSkinLevelsToUnlock(int skinId) const;
    bool HasSkinLevelsToUnlockOfType(ChipType targetType) const;
};

}  // namespace braxel
