#include "board/dialogs/piece_view_panel.h"

#include "chess/game/game_mgr.h"
#include "chess/rules/piece.h"
#include "engine/scene/component_types.h"
#include "framework/config/look_ups.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(PieceViewPanel);

void PieceViewPanel::OnStart() {
    const auto show = [this](int tab) {
        IGame& game = GameMgr::Instance().Game();
        const IPlayer& player = tab == 0 ? game.OpponentPlayer() : game.SelfPlayer();
        SetData(player.PieceID(), player.PiecePhase());
    };
    tabs_->onTab.Add(this, show);
    show(0);
}

void PieceViewPanel::SetData(int skinID, int phase) {
    m_SkinName->SetText(GetPieceSkinConfig(skinID, phase).name);
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        const int type = Piece::PieceList[i];
        rows_[i].icon->SetSprite(UILoad::GetPieceSprite(type, skinID, phase));
        rows_[i].shadow->SetSprite(UILoad::GetPieceShadow(type, skinID, phase));
        rows_[i].name->SetText(UILoad::m_PieceName[static_cast<std::size_t>(type)]);
    }
}

}  // namespace braxel
