#pragma once

#include "chess/game/board_item.h"
#include "chess/rules/coord.h"
#include "engine/render/sprite_renderer.h"

namespace braxel {

// A transparent copy of a piece: where a hint would move it, or where a premoved piece came from.
class TipPieceCtrl : public BoardItem {
public:
    void Init(int pieceType, int color, Coord coord, bool isTransparent);

protected:
    void RefreshSprite() override;

private:
    engine::Ref<engine::SpriteRenderer> m_PieceRenderer = Bind("m_PieceRenderer");
    engine::Ref<engine::SpriteRenderer> m_Shadow = Bind("m_Shadow");
    engine::Ref<engine::SpriteRenderer> m_OriginPiece = Bind("m_OriginPiece");
    int m_PieceType = 0, m_PieceColor = 0;
    int m_PieceID = 0, m_PiecePhase = 0;
    bool m_IsTransparent = false;
};

}  // namespace braxel
