#pragma once

#include "chess/game/game_dialogs.h"
#include "chess/records/collecttion_game_repository.h"
#include "engine/ui/input_field.h"
#include "ui/kit/small_board_ctrl.h"
#include "ui/kit/waiting_button.h"
#include "ui/panels/pop_up_card.h"
#include "ui/panels/question.h"

namespace braxel {

// Saves a game with a title. The card is at the top of the screen, to leave room for the keyboard.
class GameSavesAddPanel : public engine::Component, public ISavedGameCard {
public:
    void SetData(GamePtr game) override;
    void OnCreate() override;

private:
    void FitBoard();
    void OnInputChanged(const std::string& title);
    void OnConfirm();
    void Close();

    engine::Ref<engine::Rect> m_Back = Bind("m_Back");
    engine::Ref<engine::InputField> m_InputTitle = Bind("m_Back/m_InputTitle");
    engine::Ref<engine::Graphic> frame_ = Bind("m_Back/m_InputTitle");
    engine::Ref<engine::Object> m_Limit = Bind("m_Back/m_Limit");
    engine::Ref<engine::Rect> boardArea_ = Bind("m_Back/BoardArea");
    engine::Ref<SmallBoardCtrl> m_Board = Bind("m_Back/BoardArea/m_Board");
    engine::Ref<engine::Button> m_BtnOk = Bind("m_Back/Buttons/m_ConfirmBtn");
    engine::Ref<engine::Button> m_BtnCancel = Bind("m_Back/Buttons/m_CancelBtn");
    engine::Ref<WaitingButton> waiting_ = Bind("m_Back/Buttons/m_ConfirmBtn");
    engine::Color plainFrame_ = Value("plainFrame", engine::kWhite);
    engine::Color warningFrame_ = Value("warningFrame", engine::kWhite);
    std::int64_t m_gameID = 0;
};

class GameSavesRemovePanel : public engine::Component, public ISavedGameCard {
public:
    void SetData(GamePtr game) override;

private:
    engine::Ref<Question> question_ = Bind("m_Back");
};

// Chooses the order of the saved games. A tap on an option closes the card.
class GameSavesSortPanel : public engine::Component {
public:
    void OnCreate() override;

private:
    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Refs<engine::Button> options_ = BindAll("options");  // in the order of SortType
};

}  // namespace braxel
