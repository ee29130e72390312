#include "player/screens/profile/profile_skin_ctrl.h"

#include "chess/rules/piece.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "framework/braxel.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

// Profiles only contain the equipped phase. For the player's own, the collection knows all unlocked ones.
void Show(ItemTile& tile, bool isOwn, int skinId, int phase, int shards, UILoad::Sprite picture) {
    const SkinService& skins = Braxel::SkinService();
    tile.GetObject().SetActive(skins.IsSkin(skinId));
    if (!skins.IsSkin(skinId)) return;
    tile.Show(std::move(picture), skins.GetSkinName(skinId, phase), ItemTile::State::Owned);
    std::vector<float> shares;
    for (int level = 1; level <= skins.GetSkinMaxLevel(skinId); ++level) {
        const bool isUnlocked = level <= phase || (isOwn && skins.IsSkinLevelUnlocked(skinId, level));
        shares.push_back(isUnlocked ? 1 : skins.GetSkinLevelProgress(skinId, level, shards));
    }
    tile.GetPhases().Show(shares);
}

}  // namespace

REGISTER_COMPONENT(ProfileSkinCtrl);

void ProfileSkinCtrl::RefreshContent(const ProfilePtr& profile) {
    const protodata::SkinData& skin = profile->Data.skindata();
    const auto king = [](int set, int phase) { return UILoad::GetPieceSprite(Piece::King, set, phase); };
    Show(*WhitePiece, profile->IsOwn(), skin.whitepiece(), skin.whitepiecephase(), skin.whitepiecechips(),
         king(skin.whitepiece(), skin.whitepiecephase()));
    Show(*BlackPiece, profile->IsOwn(), skin.blackpiece(), skin.blackpiecephase(), skin.blackpiecechips(),
         king(skin.blackpiece(), skin.blackpiecephase()));
    Show(*Hand, profile->IsOwn(), skin.hand(), skin.handphase(), skin.handchips(),
         UILoad::LoadHand(skin.hand(), skin.handphase(), HandGestureType::Paper_Back));
}

}  // namespace braxel
