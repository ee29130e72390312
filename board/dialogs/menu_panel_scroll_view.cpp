#include "board/dialogs/menu_panel_scroll_view.h"

#include "chess/rules/pgn_creator.h"
#include "chess/rules/piece.h"
#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(MenuPanelMoveCell);
REGISTER_COMPONENT(MenuPanelScrollView);

void MenuPanelMoveCell::Initialize() {
    m_WhiteBtn->onClick.Add(this, [this] { GetContext().onMove(2 * Index()); });
    m_BlackBtn->onClick.Add(this, [this] {
        if (hasBlack_) GetContext().onMove(2 * Index() + 1);
    });
}

void MenuPanelMoveCell::UpdateContent(const MenuPanelMoveData& row) {
    m_Index->SetText(std::to_string(row.Index));
    m_WhiteNotation->SetText(row.WhiteNotation);
    m_BlackNotation->SetText(row.BlackNotation);
    hasBlack_ = !row.BlackNotation.empty();
    band_->SetActive(row.Index % 2 == 0);
}

void MenuPanelScrollView::Show(const std::vector<std::string>& notations, std::function<void(int)> onMove) {
    std::vector<MenuPanelMoveData> rows;
    for (std::size_t i = 0; i < notations.size(); i += 2) {
        rows.push_back(
            {static_cast<int>(i / 2) + 1, PGNCreator::UpdateEmoji(notations[i], Piece::White),
             i + 1 < notations.size() ? PGNCreator::UpdateEmoji(notations[i + 1], Piece::Black) : ""});
    }
    GetContext().onMove = std::move(onMove);
    UpdateContents(std::move(rows));
}

}  // namespace braxel
