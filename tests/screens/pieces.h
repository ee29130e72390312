#pragma once

#include <gtest/gtest.h>

#include "board/view/board_ctrl.h"
#include "chess/game/board_geometry.h"

namespace braxel {

// Checks that each piece of the position is in the middle of its square.
inline void ExpectPiecesInPlace(const BoardCtrl& board, const std::map<int, int>& position) {
    for (const auto& [square, code] : position) {
        const auto piece = board.Pieces().at(static_cast<std::size_t>(square));
        ASSERT_EQ(piece ? piece->PieceType() | piece->PieceColor() : 0, code) << square;
        if (!piece) continue;
        ASSERT_EQ(piece->Coord().SquareIndex(), square);
        ASSERT_LT(glm::distance(piece->GetTransform().LocalPosition(), Position(Coord(square))), 1e-4f)
            << square;
    }
}

}  // namespace braxel
