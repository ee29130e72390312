#include "chess/game/movable_piece.h"

#include "chess/game/board_geometry.h"
#include "chess/game/i_board.h"
#include "chess/game/i_game.h"
#include "chess/rules/piece.h"
#include "engine/ui/input_router.h"
#include "ui/kit/event_trigger_listener.h"

namespace braxel {

void MovablePiece::Init(int pieceType, int color, braxel::Coord coord) {
    const IPlayer& owner = color == Piece::White ? m_Game->WhitePlayer() : m_Game->BlackPlayer();
    m_PieceID = owner.PieceID();
    m_PiecePhase = owner.PiecePhase();
    m_PieceType = pieceType;
    m_PieceColor = color;
    SetCoord(coord);
    GetTransform().SetLocalPosition(Position(coord));
    GetTransform().SetLocalScale(kScale);
    m_State = PieceState::Normal;
    m_IsDrag = false;
    m_PieceRenderer->SetEnabled(true);
    m_Shadow->SetEnabled(true);
    RefreshSprite();
    RefreshGameOver();
}

void MovablePiece::SetCoord(braxel::Coord coord) {
    if (coord == m_Coord) return;
    m_Coord = coord;
    m_PieceRenderer->SetSortingOrder(8 - Grid(coord).rankIndex);
}

void MovablePiece::SetType(int pieceType) {
    m_PieceType = pieceType;
    RefreshSprite();
}

void MovablePiece::SetKingDefeat() {
    if (m_PieceType != Piece::King) return;
    m_State = PieceState::DefeatKing;
    RefreshSprite();
}

void MovablePiece::SetNormal() {
    m_State = PieceState::Normal;
    RefreshSprite();
}

engine::Tween MovablePiece::DoMove(braxel::Coord square, float seconds) {
    engine::Tween::CompleteOn(this);
    return engine::Tween::MoveLocal(this, Position(square), seconds);
}

void MovablePiece::DoShake() {
    engine::Tween::CompleteOn(this);  // returns a shaking piece to its place
    engine::Tween::ShakePosition(this, 0.2f, {.strength = {0.2f, 0, 0}, .vibrato = 50});
}

void MovablePiece::SetSkinShown(bool shown) {
    m_PieceRenderer->SetEnabled(shown);
    m_Shadow->SetEnabled(shown);
}

void MovablePiece::Lift(PieceState state) {
    m_State = state;
    GetTransform().SetLocalScale(kSelectedScale);
    m_Game->Board().ShowSquareLight(m_Coord);
}

void MovablePiece::Deselect() {
    GetTransform().SetLocalScale(kScale);
    GetTransform().SetLocalPosition(Position(m_Coord));
    m_Game->Board().HideLastMoveLight();
    const bool wasDefeated = m_State == PieceState::DefeatKing;
    m_State = PieceState::Normal;
    if (wasDefeated) RefreshSprite();
}

void MovablePiece::SetOnDrag() {
    engine::Tween::KillOn(this);
    m_IsDrag = true;
    m_State = PieceState::Drag;
    GetTransform().SetLocalScale(kDragScale);
    m_Shadow->GetObject().SetActive(false);
    m_PieceRenderer->GetObject().SetActive(true);
    m_PieceRenderer->SetSortingLayer("SelectedPiece");
    m_StartColor = m_PieceRenderer->GetColor();
    m_PieceRenderer->SetAlpha(1);
}

void MovablePiece::SetOnEndDrag() {
    PutBack();
    m_PieceRenderer->SetColor(m_StartColor);
}

void MovablePiece::StopDrag() {
    PutBack();
}

void MovablePiece::PutBack() {
    m_IsDrag = false;
    m_State = PieceState::Normal;
    m_PieceRenderer->SetSortingLayer("Piece");
    m_Shadow->GetObject().SetActive(true);
    GetTransform().SetLocalScale(kScale);
    GetTransform().SetLocalPosition(Position(m_Coord));
}

void MovablePiece::RefreshGameOver() {
    EventTriggerListener& listener = EventTriggerListener::Get(GetObject());
    listener.onClick.Clear();
    listener.onBeginDrag.Clear();
    listener.onDrag.Clear();
    listener.onEndDrag.Clear();
    if (m_Game->IsGameOver()) return;
    listener.onClick.Add(this, &MovablePiece::OnClick);
    listener.onBeginDrag.Add(this, &MovablePiece::OnBeginDrag);
    listener.onDrag.Add(this, &MovablePiece::OnDrag);
    listener.onEndDrag.Add(this, &MovablePiece::OnEndDrag);
}

void MovablePiece::OnClick(engine::PointerEvent& event) {
    // The second half of a double click doesn't undo the first one, which selected the piece or planned a
    // premove.
    const bool isChosen = m_State == PieceState::Select || m_State == PieceState::Premove;
    if (m_IsDrag || (engine::InputRouter::Get().IsDoubleClick() && isChosen)) return;
    const engine::Vec3 tapped = UprightPoint(m_Game->Board(), event.pressPosition);
    m_Game->Board().StartShowTipMove();
    m_Game->ClickBoard(tapped);
}

// Completes running animations first, during which no drag is allowed. On a flipped board a drag only turns
// the board back: the player would drop the piece where they had seen another square.
void MovablePiece::OnBeginDrag(engine::PointerEvent&) {
    const bool wasFlipped = m_Game->Board().IsFlipped();
    m_Game->Board().StartShowTipMove();
    if (!wasFlipped && m_Game->IsCanDrag(*this)) m_Game->StartDragPiece(*this);
}

// The pointer may be above the interface, which has a camera of its own.
void MovablePiece::OnDrag(engine::PointerEvent& event) {
    if (!m_IsDrag) return;
    IBoard& board = m_Game->Board();
    const engine::Vec3 point = board.Transform().ToLocal(board.BoardCamera().ScreenToWorld(event.position));
    GetTransform().SetLocalPosition({point.x, point.y, 0});
    m_Game->OnDragPiece({point.x, point.y, 0});
}

void MovablePiece::OnEndDrag(engine::PointerEvent& event) {
    if (!m_IsDrag) return;
    IBoard& board = m_Game->Board();
    if (!event.isDragging) return board.DeselectPiece(true);
    const engine::Vec3 point = board.BoardCamera().ScreenToWorld(event.position);
    if (CoordFromPoint(board.Transform().ToLocal(point)) != m_Coord) return m_Game->EndDragPiece(*this);
    // A piece stays selected after it was put back, or after a tap during which the pointer slipped.
    board.DeselectPiece(false);
    m_Game->ClickBoard(point);
}

}  // namespace braxel
