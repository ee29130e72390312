#pragma once

#include "board/hud/game_table.h"
#include "chess/game/i_game_panel.h"

namespace braxel {

// Base of the panels around a board, one for each kind of game: the buttons, and the confirmation of moves.
class BaseGamePanel : public engine::Component, public IGamePanel {
public:
    void Init(IGame& game) override;
    void Dispose() override;

    void SetMoveConfirm(Action onConfirm, Action onBack) override;
    void SetPreMoveConfirm(Action onConfirm, Action onBack) override;
    void CancelConfirm() override;
    void OnBackBtn() override;
    void DoCofirmShake() override;

    void ShowClockStartAnim() override;
    float SelfClockY() const override;
    float OpponentClockY() const override;
    void SelfSendEmote(int emote) override;
    void OpponentSendEmote(int emote) override { table_->OpponentEmotion().Show(emote); }

    void OnStart() override;

protected:
    virtual void OnEmotionBtn();
    virtual void RefreshGameOver() {}
    static void OpenPanel(const std::string& name);

    engine::Ref<IGame> m_Game;
    engine::Ref<GameTable> table_ = Bind("Table");
    engine::Ref<engine::Object> m_BottomRoot = Bind("m_BottomRoot");
    // The buttons at both ends of the move strip. On wide screens they are in the bottom bar.
    engine::Ref<engine::Object> leftSide_ = Bind("LeftSide");
    engine::Ref<engine::Object> rightSide_ = Bind("RightSide");

private:
    void AskToConfirm(const char* caption, Action onConfirm, Action onBack);
    void ShowConfirmBar(bool shows);
    void OnConfirmBtn();
    void OnSkinModeChange();
    void OnSkinBtn();
    void Place();

    engine::Ref<engine::Button> m_SkinBtn = Bind("m_SkinBtn");
    engine::Refs<engine::Image> skinModes_ = BindAll("skinModes");
    engine::Ref<engine::Button> m_EmotionBtn = Bind("m_EmotionBtn");
    engine::Ref<engine::Button> m_ExitGame = Bind("m_ExitGame");
    engine::Ref<engine::Button> m_MenuBtn = Bind("m_MenuBtn");
    engine::Ref<engine::Object> bar_ = Bind("Bar");
    engine::Ref<engine::Rect> m_ConfirmRoot = Bind("m_ConfirmRoot");
    engine::Ref<engine::Button> m_ConfirmBtn = Bind("m_ConfirmRoot/m_ConfirmBtn");
    engine::Ref<engine::Label> confirmText_ = Bind("m_ConfirmRoot/m_ConfirmBtn/Label");
    engine::Ref<engine::Button> m_CancelBtn = Bind("m_ConfirmRoot/m_CancelBtn");
    engine::Color litDot_ = Value("litDot", engine::kWhite);
    engine::Color darkDot_ = Value("darkDot", engine::kWhite);
    Action m_OnConfirm, m_OnBack;
};

}  // namespace braxel
