#pragma once

#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "player/player_entity.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Shows the player's name, and the price for changing it.
class SettingChangeNamePanel : public engine::Component {
public:
    void OnCreate() override;
    void OnStart() override;

private:
    void OnConfirmBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_PlayerName = Bind("m_PlayerName");
    engine::Ref<engine::Label> m_CostText = Bind("m_CostText");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_CancelBtn");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmBtn");
    engine::Ref<engine::Rect> mascot_ = Bind("Mascot");
    PlayerPtr player_;
    int price_ = 0;
};

}  // namespace braxel
