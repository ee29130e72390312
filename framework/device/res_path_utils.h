#pragma once

#include <string>

namespace braxel {

// Where the application keeps and finds its files; every folder ends in "/".
struct ResPathUtils {
    static std::string GetPersisdentDataPath();
    static std::string GetPersisdentDataResPath() { return GetPersisdentDataPath() + "Res/"; }
    static std::string GetPersisdentDataResNewPath() { return GetPersisdentDataPath() + "ResNew/"; }
    static std::string GetStreamingAssetPath();
    static std::string GetStreamingAssetResPath() { return GetStreamingAssetPath() + "Res/"; }

    // Below these.
    static std::string GetDynamicResourceResPaht() { return "Res/"; }
    static std::string GetLogicDataRelativePath() { return "LData/"; }
};

}  // namespace braxel
