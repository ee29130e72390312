#pragma once

#include "ui/panels/pop_up_card.h"

namespace braxel {

// Explains to a player without a squad that games are shared in squads, and opens the squad page.
class NoSquadTipPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    void OnJoinBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_Back/Buttons/m_CancelBtn");
    engine::Ref<engine::Button> m_JoinBtn = Bind("m_Back/Buttons/m_ConfirmBtn");
};

}  // namespace braxel
