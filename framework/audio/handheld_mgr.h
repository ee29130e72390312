#pragma once

namespace braxel {

// Short vibrations, where the player wants them.
class HandheldMgr {
public:
    static void VibrateSelection();
    static void VibrateSuccess();
    static void VibrateHeavey();
};

}  // namespace braxel
