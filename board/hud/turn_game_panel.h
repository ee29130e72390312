#pragma once

#include "board/hud/base_idea_btn_ctrl.h"
#include "board/hud/running_game_panel.h"

namespace braxel {

// Base of the panels of turn games. It has a button for hints, or one that flips the board if hints are
// switched off. A tap on a clock opens the time controls.
class TurnGamePanel : public RunningGamePanel {
public:
    void OnStart() override;

protected:
    void RefreshGameOver() override;

private:
    void RefreshIdeaBtn();

    engine::Ref<GamePanelIdeaBtnCtrl> m_IdeaBtn = Bind("m_IdeaBtn");
};

// Games against friends and squad members. Only friends can take back moves.
class TurnFriendGamePanel : public TurnGamePanel {
public:
    void OnStart() override;

private:
    void RefreshTackBackBtn();
    void OnTakeBackBtn();

    engine::Ref<engine::Button> m_TackBackBtn = Bind("m_TackBackBtn");
    engine::Ref<engine::Object> m_TackBackRequested = Bind("m_TackBackRequested");
};

// Games against the buddy bot, whose head glows while it thinks.
class TurnFriendAIGamePanel : public TurnGamePanel {
public:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void ShowWhetherItThinks();
    void ShowGlow(float strength);

    engine::Ref<engine::Button> m_ChangeLevelBtn = Bind("m_ChangeLevelBtn");
    engine::Color m_OriginColor{1, 1, 1, 1};
    bool m_InAnim = false;
    float m_Time = 0;
};

}  // namespace braxel
