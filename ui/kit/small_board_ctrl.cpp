#include "ui/kit/small_board_ctrl.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "ui/kit/ui_load.h"

namespace braxel {

REGISTER_COMPONENT(SmallBoardCtrl);

void SmallBoardCtrl::Refresh(const std::string& pgn, bool selfIsWhite) {
    m_SelfIsWhite = selfIsWhite;
    BoardLogic board;
    board.LoadPositionFromPGN(pgn);

    std::size_t used = 0;
    for (int square = 0; square < 64; ++square) {
        const int piece = board.Square()[static_cast<std::size_t>(square)];
        if (piece == Piece::None) continue;
        if (used == pieces_.size()) {
            engine::Object& original = m_PiecePrefab->GetObject();
            pieces_.push_back(original.Copy(original.Parent()).Get<engine::Image>());
        }
        engine::Image& image = *pieces_[used++];
        image.SetSprite(UILoad::GetPieceOriginSprite(Piece::PieceType(piece), Piece::Colour(piece)));
        image.GetObject().SetActive(true);
        Place(image, Coord(square));
    }
    for (std::size_t i = used; i < pieces_.size(); ++i) pieces_[i]->GetObject().SetActive(false);

    const Move last = board.LastMove();
    m_LastMoveStart->GetObject().SetActive(!last.IsInvalid());
    m_LastMoveEnd->GetObject().SetActive(!last.IsInvalid());
    if (last.IsInvalid()) return;
    Light(*m_LastMoveStart, last.StartCoord());
    Light(*m_LastMoveEnd, last.TargetCoord());
}

void SmallBoardCtrl::Place(engine::Image& image, Coord square) const {
    const engine::Vec2 place(square.fileIndex, square.rankIndex);
    image.GetRect().SetAnchoredPosition(m_StartPos + m_Offest * (m_SelfIsWhite ? place : 7.f - place));
}

void SmallBoardCtrl::Light(engine::Image& image, Coord square) const {
    image.SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        square.IsLightSquare() ? "Sprites/BoardItem/lastWhite2d" : "Sprites/BoardItem/lastBlack2d"));
    Place(image, square);
}

}  // namespace braxel
