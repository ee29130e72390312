#include "player/screens/accounts/setting_change_name_panel.h"

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "lobby/enter_name_panel.h"
#include "player/player_repository.h"
#include "ui/animation/motion.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/ui_util.h"

namespace braxel {

REGISTER_COMPONENT(SettingChangeNamePanel);

void SettingChangeNamePanel::OnCreate() {
    player_ = PlayerRepository::Instance().Get();
    price_ = PlayerRepository::Instance().NamePrice();
    m_CostText->SetText(engine::Format("{0} • Change", price_));
    player_->NickName.ValueChanged.Add(this, [this] { m_PlayerName->SetText(player_->NickName); });
    m_CancelBtn->onClick.Add(this, [this] { card_->Close(); });
    m_ConfirmBtn->onClick.Add(this, &SettingChangeNamePanel::OnConfirmBtn);
}

// The mascot appears above the card's edge once the card is open.
void SettingChangeNamePanel::OnStart() {
    constexpr float kSeconds = 0.35f, kDelay = 0.3f;
    const engine::Vec2 place = mascot_->AnchoredPosition();
    mascot_->SetAnchoredPosition({place.x, place.y - mascot_->Size().y});
    engine::Tween::MoveAnchored(mascot_, place, kSeconds).SetEase(kPop).SetDelay(kDelay);
}

void SettingChangeNamePanel::OnConfirmBtn() {
    constexpr float kTipOffset = 111.6f;
    if (player_->Gold < price_) {
        UIUtil::ShowToolTip(m_ConfirmBtn->GetObject(), ShowContentPos::LowerMid, "Not enough", 0, kTipOffset);
        return;
    }
    PanelMgr::Instance().OpenPanel<EnterNamePanel>("EnterNamePanel")->SetDefaultName(player_->NickName);
    card_->Close();
}

}  // namespace braxel
