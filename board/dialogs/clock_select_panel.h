#pragma once

#include "board/dialogs/time_control_tile.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Asks the opponent to restart the game with another time control, or declines a game that has just been
// proposed.
class ClockSelectPanel : public engine::Component {
public:
    void OnStart() override;

private:
    void OnChangeTimeBtn(int timeConfigCid);
    void OnDeclineMatchBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Refs<TimeControlTile> tiles_ = BindAll("tiles");
    engine::Ref<engine::Button> m_DeclineMatchBtn = Bind("m_DeclineMatchBtn");
    engine::Ref<engine::Image> declineIcon_ = Bind("m_DeclineMatchBtn/Icon");
};

}  // namespace braxel
