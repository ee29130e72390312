#include "board/hud/capture_pieces_layout.h"

#include <algorithm>

#include "chess/rules/piece.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"
#include "ui/kit/ui_load.h"

namespace braxel {
namespace {

int Rank(int piece) {
    constexpr std::array kOrder{Piece::Pawn, Piece::Rook, Piece::Knight, Piece::Bishop, Piece::Queen};
    return static_cast<int>(std::ranges::find(kOrder, Piece::PieceType(piece)) - kOrder.begin());
}

}  // namespace

REGISTER_COMPONENT(CapturePiecesLayout);

void CapturePiecesLayout::SetData(std::vector<int> pieces) {
    std::ranges::stable_sort(pieces, {}, Rank);
    if (pieces == pieces_ && !icons_.empty()) return;
    pieces_ = std::move(pieces);
    while (icons_.size() < pieces_.size()) {
        icons_.push_back(m_PiecePrefab->GetObject().Copy(&GetObject()).Get<engine::Image>());
    }
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        icons_[i]->GetObject().SetActive(i < pieces_.size());
        if (i < pieces_.size()) icons_[i]->SetSprite(UILoad::GetCapturePiece(pieces_[i]));
    }
    Place();
}

void CapturePiecesLayout::SetLongest(float width) {
    longest_ = width;
    Place();
}

void CapturePiecesLayout::Place() {
    GetObject().SetActive(!pieces_.empty());
    if (pieces_.empty()) return;
    const float icon = m_PiecePrefab->GetRect().Size().x;
    const auto step = [this](std::size_t i) {
        return Piece::PieceType(pieces_[i]) == Piece::PieceType(pieces_[i - 1]) ? m_NearOffest : m_FarOffest;
    };
    float steps = 0;
    for (std::size_t i = 1; i < pieces_.size(); ++i) steps += step(i);
    const float room = longest_ - icon - 2 * padding_;
    const float shrink = steps > room ? room / steps : 1;

    float x = padding_ + icon / 2;
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        if (i > 0) x += step(i) * shrink;
        icons_[i]->GetRect().SetAnchoredPosition({x, 0});
    }
    GetRect().SetSize({x + icon / 2 + padding_, GetRect().Size().y});
}

}  // namespace braxel
