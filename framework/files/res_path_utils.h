#pragma once

#include <string>

namespace braxel {

// The application's folders. Every path ends in "/".
struct ResPathUtils {
    static std::string GetPersisdentDataPath();
    static std::string GetPersisdentDataResPath() { return GetPersisdentDataPath() + "Res/"; }
    static std::string GetPersisdentDataResNewPath() { return GetPersisdentDataPath() + "ResNew/"; }
    static std::string GetStreamingAssetPath();
    static std::string GetStreamingAssetResPath() { return GetStreamingAssetPath() + "Res/"; }

    // Relative to the folders above.
    static std::string GetDynamicResourceResPaht() { return "Res/"; }
    static std::string GetLogicDataRelativePath() { return "LData/"; }
};

}  // namespace braxel
