#pragma once

#include "board/hud/base_game_panel.h"

namespace braxel {

// Base of the panels of running games, where players can resign, agree on a draw, and flip the board.
class RunningGamePanel : public BaseGamePanel {
public:
    void OnStart() override;

protected:
    void RefreshGameOver() override;

    engine::Ref<engine::Button> m_FlipBoardBtn = Bind("m_FlipBoardBtn");

private:
    void RefreshOfferDraw();
    void OnResignRequestedBtn();

    engine::Ref<engine::Button> m_ResignBtn = Bind("m_ResignBtn");
    engine::Ref<engine::Button> m_ResignRequested = Bind("m_ResignRequested");
};

}  // namespace braxel
