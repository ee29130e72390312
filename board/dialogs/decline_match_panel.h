#pragma once

#include "board/dialogs/game_question.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Tells the player that the opponent declined the game. Closing the card always leads to the lobby.
class DeclineMatchPanel : public engine::Component {
public:
    void OnStart() override;

private:
    void OnOKBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
};

// Tells the player that the opponent has switched off hints for both sides.
class DisableIdeaBtnPanel : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
};

}  // namespace braxel
