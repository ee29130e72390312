#include "chess/game/game_dialogs.h"

#include "chess/game/i_game.h"
#include "framework/boot/coroutine_mgr.h"

namespace braxel {
namespace {

engine::Routine OpenLater(engine::Ref<IGame> game, std::function<void()> open) {
    co_await engine::Until{[game] { return !game || !game->IsMakingMove(); }};
    if (game && !game->IsGameOver()) open();
}

}  // namespace

void OpenBetweenMoves(IGame& game, std::function<void()> open) {
    if (!game.IsMakingMove()) return open();
    CoroutineMgr::Instance->StartRoutine(OpenLater(&game, std::move(open)));
}

}  // namespace braxel
