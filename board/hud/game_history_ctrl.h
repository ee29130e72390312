#pragma once

#include "board/hud/game_panel_move_scroll_view.h"
#include "chess/game/i_game.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroller.h"

namespace braxel {

// Steps through the game with its strip of moves. Drags, and taps on either half, change the position on the
// board, and the strip follows the board.
class GameHistoryCtrl : public engine::Component, public engine::PointerClickHandler {
public:
    void Init(IGame& game);

    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void InitMoveList();
    void OnRefreshHistoryContent();
    void OnRefreshCurrentSelect();
    void OnPositionChanged(float position, engine::MovedBy by);
    void OnClickLeft();
    void OnClickRight();
    void ShowGround();

    int LastIndex() const { return static_cast<int>(m_ScrollView->Items().size()) - 1; }

    engine::Ref<GamePanelMoveScrollView> m_ScrollView = Bind("m_ScrollView");
    engine::Ref<engine::Scroller> m_Scroller = Bind("m_ScrollView");
    engine::Ref<engine::Object> ground_ = Bind("Ground");  // the background of the chosen move
    engine::Ref<IGame> m_Game;
    int m_CurrentPos = -1;
};

}  // namespace braxel
