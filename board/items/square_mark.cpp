#include "board/items/square_mark.h"

#include "chess/game/board_geometry.h"
#include "chess/game/i_game.h"

namespace braxel {

void SquareMark::PlaceOn(Coord square) {
    GetTransform().SetLocalPosition(Position(square));
}

bool SquareMark::IsFlat() const {
    return m_Game->PieceSkinMode() == PieceSkinShowMode::None;
}

SquareMark::Sprite SquareMark::Picture(const std::string& name) {
    return engine::Resources::Get().Load<engine::Sprite>("Sprites/BoardItem/" + name);
}

}  // namespace braxel
