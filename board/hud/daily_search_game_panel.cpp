#include "board/hud/daily_search_game_panel.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(DailySearchGamePanel);

void DailySearchGamePanel::OnStart() {
    m_HomeBtn->onClick.Add([] { GameMgr::Instance().LeaveGame(); });
}

}  // namespace braxel
