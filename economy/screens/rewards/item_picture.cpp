#include "economy/screens/rewards/item_picture.h"

#include "chess/rules/piece.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(ItemPicture);

void ItemPicture::Show(int itemId, bool moves) {
    const int phase = Braxel::SkinService().GetUnlockingPhase(itemId);
    switch (GetChipType(itemId)) {
        case ChipType::Piece:
            m_PieceIcon->SetSprite(UILoad::GetPieceSprite(Piece::King, itemId, phase));
            m_PieceShadow->SetSprite(UILoad::GetPieceShadow(Piece::King, itemId, phase));
            return ShowOnly(*piece_);
        case ChipType::Hand:
            m_HandIcon->SetSprite(UILoad::LoadHand(itemId, phase, HandGestureType::Paper_Back));
            return ShowOnly(m_HandIcon->GetObject());
        case ChipType::Emote: {
            ShowOnly(m_Emotion->GetObject());
            const std::string path = GetEmoteSkinInfo(itemId).path;
            if (moves) return m_Emotion->Set(path);
            const auto player = m_Emotion->GetObject().Get<ProGifPlayerHandler>();
            player->m_FileName = path;
            return player->WaitAtLast(0);
        }
        default: {
            const auto big = UILoad::GetItemTypeBigIcon(itemId);
            m_ItemIcon->SetSprite(big ? big : UILoad::GetItemTypeIcon(itemId));
            return ShowOnly(m_ItemIcon->GetObject());
        }
    }
}

void ItemPicture::ShowOnly(engine::Object& part) {
    for (const auto& child : GetObject().Children()) child->SetActive(child.get() == &part);
}

}  // namespace braxel
