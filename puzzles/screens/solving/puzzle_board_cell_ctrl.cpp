#include "puzzles/screens/solving/puzzle_board_cell_ctrl.h"

#include "chess/game/board_geometry.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace braxel {

void PuzzleBoardCellCtrl::SetPosition(int square) {
    const Coord coord(square);
    GetTransform().SetLocalPosition(Position(coord));
    m_White->GetObject().SetActive(coord.IsLightSquare());
    m_Black->GetObject().SetActive(!coord.IsLightSquare());
    // Rows nearer to the player are drawn in front of the others. The inner corners are drawn on top.
    for (std::size_t border = 0; border < 8; ++border) m_Borders[border]->SetSortingOrder(64 - square);
}

void PuzzleBoardCellCtrl::SetCorner(bool hasLeft, bool hasRight, bool hasBottom, bool hasTop, bool hasTopLeft,
                                    bool hasTopRight, bool hasBottomLeft, bool hasBottomRight) {
    const auto show = [this](std::size_t border, bool shown) {
        m_Borders[border]->GetObject().SetActive(shown);
    };
    show(4, !hasLeft);
    show(7, !hasLeft);
    show(5, !hasRight);
    show(6, !hasRight);
    show(8, hasLeft && hasTop && !hasTopLeft);
    show(9, hasRight && hasTop && !hasTopRight);
    show(10, hasRight && hasBottom && !hasBottomRight);
    show(11, hasLeft && hasBottom && !hasBottomLeft);
}

REGISTER_COMPONENT(PuzzleBoardCellCtrl);

}  // namespace braxel
