#include "economy/screens/skins/skin_stage.h"

#include "chess/rules/piece.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {

using engine::Tween;

REGISTER_COMPONENT(SkinStage);

void SkinStage::Show(int skinId, int phase) {
    const bool isSame = skinId == skinId_;
    if (isSame && phase == phase_) return;
    if (!isSame) handX_ = m_HandIcon->GetRect().AnchoredPosition().x;
    skinId_ = skinId;
    phase_ = phase;
    changing_.Stop();
    if (isSame) {
        changing_ = StartRoutine(Change());
    } else {
        Fill();
    }
}

void SkinStage::Fill() {
    const bool isHand = GetChipType(skinId_) == ChipType::Hand;
    piecesRoot_->GetObject().SetActive(!isHand);
    m_HandIcon->GetObject().SetActive(isHand);
    if (isHand) return m_HandIcon->SetSprite(UILoad::LoadHand(skinId_, phase_, HandGestureType::Thumb_Back));
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        const int type = Piece::PieceList[i];
        pieces_[i].icon->SetSprite(UILoad::GetPieceSprite(type, skinId_, phase_));
        pieces_[i].shadow->SetSprite(UILoad::GetPieceShadow(type, skinId_, phase_));
        pieces_[i].name->SetText(UILoad::m_PieceName[static_cast<std::size_t>(type)]);
    }
}

// The hand pulls back and returns in its new look; pieces are pushed in from the right.
engine::Routine SkinStage::Change() {
    engine::Rect& hand = m_HandIcon->GetRect();
    if (GetChipType(skinId_) == ChipType::Hand) {
        co_await Tween::MoveAnchored(&hand, {handX_ - 1000, engine::kKeep}, 0.1f);
        Fill();
        co_await Tween::MoveAnchored(&hand, {handX_, engine::kKeep}, 0.1f);
        co_return;
    }
    Fill();
    piecesRoot_->SetAnchoredPosition({1080, piecesRoot_->AnchoredPosition().y});
    co_await Tween::MoveAnchored(piecesRoot_, {0, engine::kKeep}, 0.2f);
}

}  // namespace braxel
