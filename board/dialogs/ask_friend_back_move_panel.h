#pragma once

#include "board/dialogs/game_question.h"
#include "chess/game/game_dialogs.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// Asks a friend to take back the last move, or answers a friend's request.
class AskFriendBackMovePanel : public engine::Component, public IRepentanceRequest {
public:
    void AskFriend();
    void Request() override;

    void OnStart() override;

private:
    void Answer(bool allows);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<GameQuestion> question_ = Bind("m_Back");
    engine::Ref<engine::Label> confirmText_ = Bind("m_Back/Buttons/m_ConfirmBtn/Label");
    engine::Ref<engine::Label> cancelText_ = Bind("m_Back/Buttons/m_CancelBtn/Label");
};

}  // namespace braxel
