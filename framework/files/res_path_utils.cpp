#include "framework/files/res_path_utils.h"

#include "engine/data/files.h"

namespace braxel {

std::string ResPathUtils::GetPersisdentDataPath() {
    return engine::Folders::Get().persistentData / "";
}

std::string ResPathUtils::GetStreamingAssetPath() {
    return engine::Folders::Get().streamingAssets / "";
}

}  // namespace braxel
