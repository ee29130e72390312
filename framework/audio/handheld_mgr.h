#pragma once

namespace braxel {

// Short vibrations, if the player has enabled them.
class HandheldMgr {
public:
    static void VibrateSelection();
    static void VibrateSuccess();
    static void VibrateHeavey();
};

}  // namespace braxel
