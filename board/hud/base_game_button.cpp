#include "board/hud/base_game_button.h"

#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(BaseGameButton);

bool BaseGameButton::SwallowsClick() {
    IGame& game = GameMgr::Instance().Game();
    if (!game.HasPremove()) return false;
    game.CancelPremove();
    return true;
}

}  // namespace braxel
