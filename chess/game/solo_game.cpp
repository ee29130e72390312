#include "chess/game/solo_game.h"

#include <algorithm>

#include "chess/game/board_geometry.h"
#include "chess/game/i_board.h"
#include "chess/game/move_targets.h"
#include "framework/audio/audio_mgr.h"

namespace braxel {

bool SoloGame::IsOwn(const engine::Ref<MovablePiece>& piece) const {
    return piece && piece->PieceColor() == m_SelfColor;
}

void SoloGame::ClickBoard(engine::Vec3 point) {
    IBoard& board = Board();
    if (board.IsDragingPiece()) return;
    if (IsGameOver()) return AudioMgr::Instance().PlayEffect("tap_piece_error");
    if (!SelfPlayer().IsTurn()) return;
    const engine::Vec3 local = point - board.Transform().Position();
    const auto tapped = board.GetPieceCtrlByPosition(local);
    const auto selected = board.CurrentSelectPiece();
    if (!selected) {
        return IsOwn(tapped) ? board.SelectPiece(*tapped)
                             : AudioMgr::Instance().PlayEffect("tap_piece_error");
    }
    if (tapped == selected) return board.DeselectPiece(true);
    const Coord start = selected->Coord(), target = CoordFromPoint(local);
    const bool canMove = !MovesTo(target, GetMovesForPiece(start)).empty();
    board.DeselectPiece(!canMove && MissPutsBack());
    if (canMove) return MoveToPosition(start, target);
    if (IsOwn(tapped)) board.SelectPiece(*tapped);
}

bool SoloGame::IsCanDrag(MovablePiece& piece) {
    return !Board().IsMovingPiece() && !Board().IsDragingPiece() && SelfPlayer().IsTurn() && IsOwn(&piece);
}

void SoloGame::StartDragPiece(MovablePiece& piece) {
    Board().DeselectPiece(false);
    Board().SelectDragPiece(piece);
}

void SoloGame::EndDragPiece(MovablePiece& piece) {
    if (piece.State() != MovablePiece::PieceState::Drag) return;
    const Coord target = CoordFromPoint(Board().EndDragPiece(piece));
    if (SelfPlayer().IsTurn()) MoveToPosition(piece.Coord(), target);
}

void SoloGame::MoveToPosition(Coord start, Coord target) {
    const auto moves = MovesTo(target, GetMovesForPiece(start));
    if (moves.empty()) return AudioMgr::Instance().PlayEffect("move_error");
    MakeChosen(moves, engine::Weak(this, [this](Move move) {
                   // The position may have changed while the player chose a promotion.
                   if (std::ranges::count(GetMovesForPiece(move.StartCoord()), move) > 0) MakeSelfMove(move);
               }));
}

}  // namespace braxel
