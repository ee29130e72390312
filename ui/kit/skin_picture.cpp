#include "ui/kit/skin_picture.h"

#include "chess/rules/piece.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {

void SetSprWithSkinID(engine::Image& img, int skinID, engine::Ref<ProGifPlayerHandler> emotion,
                      bool setNativeSize) {
    const ChipType type = GetChipType(skinID);
    if (type == ChipType::Hand) {
        img.SetSprite(UILoad::LoadHand(skinID, 1, HandGestureType::Paper_Back));
    } else if (type == ChipType::Piece) {
        img.SetSprite(UILoad::GetPieceSprite(Piece::King, skinID, 1));
    } else if (emotion) {
        emotion->m_FileName = GetEmoteSkinInfo(skinID).path;
        emotion->WaitAtLast(0);
    }
    if (setNativeSize) img.SetNativeSize();
}

}  // namespace braxel
