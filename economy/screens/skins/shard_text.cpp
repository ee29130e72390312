#include "economy/screens/skins/shard_text.h"

#include "economy/skins/skin_service.h"
#include "engine/text/format.h"
#include "framework/braxel.h"

namespace braxel {

std::string ShardText(int skinId, int phase, int offered) {
    const SkinService& skins = Braxel::SkinService();
    const bool isBeyond =
        phase == skins.GetSkinMaxLevel(skinId) && skins.GetSkinLevelProgress(skinId, phase) > 1;
    std::string owned = std::to_string(skins.GetSkinCurrentFragment(skinId, phase));
    if (isBeyond) owned = "<color=#FF4C97>" + owned + "</color>";
    if (offered > 0 && phase == skins.GetSkinNextUnlockLevel(skinId)) {
        owned += engine::Format("<color=#F6A912>+{0}</color>", offered);
    }
    return engine::Format("{0} / {1}", owned, skins.GetSkinLevelNeedFragment(skinId, phase));
}

}  // namespace braxel
