#include "social/screens/trades/squad_trade_item_ctrl.h"

#include "chess/rules/piece.h"
#include "economy/skins/skin_service.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/braxel.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(SquadTradeItemCtrl);

void SquadTradeItemCtrl::SetData(int skinID, int add, std::function<void()> onClickBtn) {
    Show(skinID, add, 0);
    if (!m_BackBtn) return;
    m_BackBtn->onClick.Clear();
    if (onClickBtn) m_BackBtn->onClick.Add(this, std::move(onClickBtn));
    const bool canAfford = add >= 0 || Braxel::SkinService().GetSkinCount(skinID) >= -add;
    m_BackBtn->SetInteractable(canAfford);
    for (const auto& image : GetObject().GetAllInChildren<engine::Image>(engine::Inactive::Include)) {
        image->SetMaterial(canAfford ? nullptr : UILoad::GetUIGreyMaterial());
    }
}

void SquadTradeItemCtrl::SetBooked(int skinID, int add) {
    Show(skinID, add, add);
}

void SquadTradeItemCtrl::Show(int skinID, int add, int booked) {
    const SkinService& skins = Braxel::SkinService();
    const ChipType type = GetChipType(skinID);
    const int phase = std::max(skins.GetUnlockingPhase(skinID), 1);
    m_SkinID = skinID;
    m_Emote->GetObject().SetActive(type == ChipType::Emote);
    m_PieceIcon->GetObject().SetActive(type != ChipType::Emote);
    if (type == ChipType::Emote) {
        m_Emote->m_FileName = GetEmoteSkinInfo(skinID).path;
        m_Emote->WaitAtLast(0);
    } else {
        m_PieceIcon->SetSprite(type == ChipType::Hand
                                   ? UILoad::LoadHand(skinID, phase, HandGestureType::Paper_Back)
                                   : UILoad::GetPieceSprite(Piece::King, skinID, phase));
    }
    if (m_PhaseParent) ShowPhases(add, booked);
    if (m_CountBg) {
        m_CountBg->SetColor(add > 0 ? gainColor_ : add < 0 ? lossColor_ : noneColor_);
        m_NumText->SetColor(add > 0 ? onGainColor_ : engine::kWhite);
        m_NumText->SetText(engine::Format(add > 0 ? "+{0}" : "{0}", add));
    }
}

// A gain extends the bar, and a loss marks its end.
void SquadTradeItemCtrl::ShowPhases(int add, int booked) {
    const SkinService& skins = Braxel::SkinService();
    const int count = skins.GetSkinMaxLevel(m_SkinID);
    const auto fill = [](engine::Object& bar, float share) {
        bar.SetActive(share > 0);
        bar.GetRect().SetAnchors({0, 0}, {std::clamp(share, 0.f, 1.f), 1});
    };
    for (int i = 0; i < static_cast<int>(m_PhaseParent->ChildCount()); ++i) {
        engine::Object& phase = m_PhaseParent->Child(static_cast<std::size_t>(i));
        phase.SetActive(i < count);
        if (i >= count) continue;
        const float now = skins.GetSkinAddExtraLevelProgress(m_SkinID, i + 1, -booked);
        const float then = skins.GetSkinAddExtraLevelProgress(m_SkinID, i + 1, add - booked);
        fill(*phase.Find("ProgressBarBack"), add == 0 ? 0 : std::max(now, then));
        fill(*phase.Find("ProgressBar"), add == 0 ? now : std::min(now, then));
        phase.Find<engine::Image>("ProgressBarBack")->SetColor(add > 0 ? gainBar_ : lossColor_);
    }
}

}  // namespace braxel
