#include "board/hud/game_panel_move_scroll_view.h"

#include "chess/rules/pgn_creator.h"
#include "chess/rules/piece.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(GamePanelMoveCell);
REGISTER_COMPONENT(GamePanelMoveScrollView);

void GamePanelMoveCell::UpdateContent(const GamePanelMoveData& move) {
    const bool isWhite = move.Index % 2 != 0;
    m_Index->SetText(std::to_string(move.Index));
    m_Notation->SetColor(isWhite ? m_WhiteColor : m_BlackColor);
    m_Notation->SetText(PGNCreator::UpdateEmoji(move.Notation, isWhite ? Piece::White : Piece::Black));
}

}  // namespace braxel
