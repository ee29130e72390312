#include "economy/screens/skins/phase_option.h"

#include <algorithm>

#include "chess/rules/piece.h"
#include "economy/skins/skin_service.h"
#include "engine/anim/tween.h"
#include "engine/data/resources.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "ui/animation/motion.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PhaseOption);

void PhaseOption::Show(int skinId, int phase, int offered, Shape shape) {
    shape_ = shape;
    ShowProgress(skinId, phase, offered);
    const bool isReady = Braxel::SkinService().IsSkinLevelOpen(skinId, phase);
    const bool isHand = GetChipType(skinId) == ChipType::Hand;
    lock_->SetActive(!isReady);
    icon_->GetObject().SetActive(isReady);
    shadow_->GetObject().SetActive(isReady && !isHand);
    icon_->SetSprite(isHand ? UILoad::LoadHand(skinId, phase, HandGestureType::Paper_Back)
                            : UILoad::GetPieceSprite(Piece::Pawn, skinId, phase));
    if (!isHand) shadow_->SetSprite(UILoad::GetPieceShadow(Piece::Pawn, skinId, phase));
    SetChosen(false);
    ShowTip("");
}

void PhaseOption::ShowProgress(int skinId, int phase, int offered) {
    const SkinService& skins = Braxel::SkinService();
    const float progress = skins.GetSkinLevelProgress(skinId, phase);
    const bool isUnlocked = skins.IsSkinLevelUnlocked(skinId, phase);
    const float shown = std::min(progress, 1.f);
    progress_->SetFinished(phase == skins.GetSkinMaxLevel(skinId) && progress >= 1);
    const bool isTaken = offered_ > 0 && offered == 0;
    offered_ = offered;
    if (isTaken) return progress_->TakeOffer(shown, isUnlocked);
    const float next = skins.GetSkinAddExtraLevelProgress(skinId, phase, offered);
    progress_->SetOffer(std::max(next, shown), shown, isUnlocked);
}

void PhaseOption::SetChosen(bool chosen) {
    const char* shape = shape_ == Shape::Left ? "left" : shape_ == Shape::Right ? "right" : "mid";
    back_->SetSprite(engine::Resources::Get().Load<engine::Sprite>(engine::Format(
        chosen ? "Sprites/UISprite/CollectionPiecePanel/{0}_press" : "Sprites/UISprite/MarketCtrl/Btn/{0}",
        shape)));
}

void PhaseOption::ShowTip(const std::string& text) {
    toolTip_->SetActive(!text.empty());
    if (text.empty()) return;
    tipText_->SetText(text);
    toolTip_->GetTransform().SetLocalScale(0.01f);
    engine::Tween::Scale(&toolTip_->GetTransform(), 1, 0.25f).SetEase(kPop);
}

}  // namespace braxel
