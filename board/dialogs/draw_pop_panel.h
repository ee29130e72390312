#pragma once

#include "board/dialogs/game_question.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Asks whether the player accepts a draw. After closing the card without an answer, the player can open it
// again.
class DrawPopPanel : public engine::Component {
public:
    void OnStart() override;

private:
    void Answer(bool accepts);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
};

}  // namespace braxel
