#include "chess/game/move_targets.h"

#include <algorithm>
#include <iterator>

#include "chess/game/game_dialogs.h"
#include "ui/panels/panel_mgr.h"

namespace braxel {
namespace {

bool IsMeant(Move move, int square) {
    if (move.NotMoveable) return false;
    const int beyond = square - move.TargetSquare();
    if (beyond == 0) return true;
    if (!move.IsCastling()) return false;
    const bool kingside = move.TargetCoord().fileIndex == 6;
    return kingside ? beyond == 1 : beyond == -1 || beyond == -2;
}

}  // namespace

std::vector<Move> MovesTo(Coord square, const std::vector<Move>& candidates) {
    std::vector<Move> moves;
    std::ranges::copy_if(candidates, std::back_inserter(moves),
                         [&](Move move) { return IsMeant(move, square.SquareIndex()); });
    return moves;
}

void MakeChosen(const std::vector<Move>& moves, std::function<void(Move)> make) {
    if (moves.size() == 1) return make(moves.front());
    PanelMgr::Instance()
        .OpenPanel<IPawnPromotion>("PawnPromotionPanel")
        ->SetPromotion(moves, std::move(make));
}

void ClosePromotion() {
    if (const auto panel = PanelMgr::Instance().GetPanel<IPawnPromotion>("PawnPromotionPanel")) {
        panel->OnClose();
    }
}

}  // namespace braxel
