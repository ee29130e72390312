#include "chess/game/game_dialogs.h"

#include "chess/game/i_board.h"
#include "chess/game/i_game.h"
#include "framework/boot/coroutine_mgr.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

bool IsMakingMove(const IGame& game) {
    return game.Board().CurrentSelectPiece() || PanelMgr::Instance().HasPanel("PawnPromotionPanel");
}

engine::Routine OpenLater(engine::Ref<IGame> game, std::function<void()> open) {
    co_await engine::Until{[game] { return !game || !IsMakingMove(*game); }};
    if (game && !game->IsGameOver()) open();
}

}  // namespace

void OpenBetweenMoves(IGame& game, std::function<void()> open) {
    if (!IsMakingMove(game)) return open();
    CoroutineMgr::Instance->StartRoutine(OpenLater(&game, std::move(open)));
}

}  // namespace braxel
