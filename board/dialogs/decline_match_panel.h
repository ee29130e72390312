#pragma once

#include "board/dialogs/game_question.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The opponent doesn't want this game. Every way out leads to the lobby.
class DeclineMatchPanel : public engine::Component {
public:
    void OnStart() override;

private:
    void OnOKBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
};

// The opponent has switched the hints off for both.
class DisableIdeaBtnPanel : public engine::Component {
public:
    void OnStart() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
};

}  // namespace braxel
