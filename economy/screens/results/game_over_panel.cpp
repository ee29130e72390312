#include "economy/screens/results/game_over_panel.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {

REGISTER_COMPONENT(GameOverPanel);

void GameOverPanel::OnStart() {
    for (const auto& button : {area_, m_GoBackBtn}) button->onClick.Add(this, &GameOverPanel::OnGoBackBtn);
}

void GameOverPanel::OnGoBackBtn() {
    PanelMgr::Instance().ClosePanel(GetObject());
    GameMgr::Instance().LeaveGame();
}

}  // namespace braxel
