#include "board/items/tip_piece_ctrl.h"

#include "board/items/piece_look.h"
#include "chess/game/board_geometry.h"
#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"

namespace braxel {

void TipPieceCtrl::Init(int pieceType, int color, Coord coord, bool isTransparent) {
    const IPlayer& owner = color == Piece::White ? m_Game->WhitePlayer() : m_Game->BlackPlayer();
    m_PieceType = pieceType;
    m_PieceColor = color;
    m_PieceID = owner.PieceID();
    m_PiecePhase = owner.PiecePhase();
    m_IsTransparent = isTransparent;
    m_PieceRenderer->SetSortingOrder(9 - Grid(coord).rankIndex);
    GetTransform().SetLocalPosition(Position(coord));
    RefreshSprite();

    engine::Tween::KillOn(m_PieceRenderer, engine::TweenKind::Color);
    m_PieceRenderer->SetColor(engine::kWhite);
    if (m_IsTransparent) engine::Tween::Fade(m_PieceRenderer, 0.5f, 0.25f);
}

void TipPieceCtrl::RefreshSprite() {
    const bool hasSkin =
        PiecePictures{*m_PieceRenderer, *m_Shadow, *m_OriginPiece}.Show({.type = m_PieceType,
                                                                         .color = m_PieceColor,
                                                                         .skin = m_PieceID,
                                                                         .phase = m_PiecePhase,
                                                                         .isPremoved = m_IsTransparent},
                                                                        *m_Game);
    m_Shadow->GetObject().SetActive(hasSkin && !m_IsTransparent);
}

REGISTER_COMPONENT(TipPieceCtrl);

}  // namespace braxel
