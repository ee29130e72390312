#pragma once

#include "board/dialogs/game_question.h"
#include "board/dialogs/time_control_tile.h"
#include "chess/game/game_dialogs.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Waits for the opponent's answer to a request for another time control. Closing the card withdraws the
// request.
class ClockRequestPanel : public engine::Component, public IClockRequest {
public:
    void SetRequesting(int timeConfigCid) override;

    void OnStart() override;

private:
    void OnChangeWaitTime();
    void Withdraw();
    void Close();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<TimeControlTile> tile_ = Bind("Tile");
    engine::Ref<engine::Label> m_TimeText = Bind("m_TimeText");
    engine::Connections following_;
};

// Asks whether the player accepts another time control. Closing the card in any way except by "Accept"
// declines.
class ClockRequestPopPanel : public engine::Component, public IClockRequest {
public:
    void SetRequesting(int timeConfigCid) override;

    void OnStart() override;

private:
    void Answer(bool accepts);
    void Close();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
    engine::Ref<TimeControlTile> tile_ = Bind("m_Back/Tile");
    engine::Ref<engine::Label> m_TimeText = Bind("m_Back/m_TimeText");
    bool isAnswered_ = false;
};

}  // namespace braxel
