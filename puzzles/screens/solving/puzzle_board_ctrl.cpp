#include "puzzles/screens/solving/puzzle_board_ctrl.h"

#include "chess/game/board_geometry.h"
#include "chess/game/game_mgr.h"
#include "engine/scene/component_types.h"
#include "engine/text/format.h"
#include "framework/audio/audio_mgr.h"
#include "puzzles/screens/solving/dragable_play.h"
#include "ui/kit/event_trigger_listener.h"

namespace braxel {

void PuzzleBoardCtrl::OnCreate() {
    const auto pass = [](void (DragablePlay::*action)(engine::PointerEvent&)) {
        return [action](engine::PointerEvent& event) {
            if (auto* play = dynamic_cast<DragablePlay*>(GameMgr::Instance().Service())) {
                (play->*action)(event);
            }
        };
    };
    EventTriggerListener& listener = EventTriggerListener::Get(GetObject());
    listener.m_DragingIgnoreClick = true;
    listener.onBeginDrag.Add(this, pass(&DragablePlay::OnStartDrag));
    listener.onDrag.Add(this, pass(&DragablePlay::OnDragBoard));
    listener.onEndDrag.Add(this, pass(&DragablePlay::OnEndDrag));
}

void PuzzleBoardCtrl::Init(IGame& game) {
    if (!m_ItemPool) {
        m_ItemPool.emplace(GetObject(), game);
    } else {
        m_ItemPool->ServeGame(game);
        m_ItemPool->m_BoardCell.ServeGame(game);
        m_ItemPool->m_PieceList.ServeGame(game);
    }
    BoardView::Init(game);
}

void PuzzleBoardCtrl::BuildBoard(const std::map<int, int>& squares) {
    ClearBoard();
    m_Existing.clear();
    for (const auto& [square, code] : squares) {
        m_Existing.push_back(square);
        AddCell(square, squares);
        if (Piece::PieceType(code) != Piece::None) AddPiece(code, Coord(square));
    }
    Measure(squares);
}

void PuzzleBoardCtrl::AddCell(int square, const std::map<int, int>& squares) {
    const auto has = [&](int other) { return squares.contains(other); };
    const int file = Coord(square).fileIndex;
    PuzzleBoardCellCtrl& cell = m_ItemPool->m_BoardCell.Get();
    cell.SetPosition(square);
    cell.SetCorner(file > 0 && has(square - 1), file < 7 && has(square + 1), has(square - 8), has(square + 8),
                   has(square + 7), has(square + 9), has(square - 9), has(square - 7));
}

void PuzzleBoardCtrl::Measure(const std::map<int, int>& squares) {
    constexpr engine::Vec2 half{Geometry::xOffest / 2, Geometry::yOffest / 2};
    constexpr float kBehindThePieces = 5;
    if (squares.empty()) return;
    engine::Vec2 low{100, 100}, high{-100, -100};
    for (const auto& [square, code] : squares) {
        const engine::Vec2 place(Position(Coord(square)));
        low = glm::min(low, place - half);
        high = glm::max(high, place + half);
    }
    m_Rect = {(low + high) / 2.f, high - low};
    m_BoxCollider->center = {m_Rect.middle, kBehindThePieces};
    m_BoxCollider->size = {m_Rect.size, m_BoxCollider->size.z};
}

void PuzzleBoardCtrl::ClearBoard() {
    if (m_IsDragingPiece) StopDragPiece();
    CompletePiecesTween();
    ClearBoardLocation();
    Marks().m_CheckGlow.ReleaseAll();
    Marks().m_PremoveLocation.ReleaseAll();
    m_PointSelectPiece = nullptr;
    m_IsPresentingEnd = false;
    m_Pieces.Clear();
    m_ItemPool->m_BoardCell.ReleaseAll();
    m_ItemPool->m_PieceList.ReleaseAll();
}

void PuzzleBoardCtrl::ReleasePiece(MovablePiece& piece) {
    m_ItemPool->m_PieceList.Release(static_cast<PuzzlePieceCtrl*>(&piece));  // this board has no others
}

engine::Vec2 PuzzleBoardCtrl::LocalPosition() const {
    return engine::Vec2(GetTransform().LocalPosition()) + m_Rect.middle;
}

void PuzzleBoardCtrl::PlaySlideAnimation(int animationId) {
    constexpr float kAfterNeighbour = 0.02f;
    for (const auto& piece : m_ItemPool->m_PieceList.GetActiveList()) {
        piece->PlaySlideAnimation(animationId,
                                  kAfterNeighbour * static_cast<float>(Grid(piece->Coord()).fileIndex));
    }
}

engine::Ref<MovablePiece> PuzzleBoardCtrl::GetPieceAt(int index) const {
    return PieceAt(Coord(m_Existing.at(static_cast<std::size_t>(index))));
}

engine::Ref<PuzzleBoardCellCtrl> PuzzleBoardCtrl::GetCellAt(int index) const {
    return m_ItemPool->m_BoardCell.GetActiveList().at(static_cast<std::size_t>(index));
}

void PuzzleBoardCtrl::ShowBackMove(Move move, Done done) {
    m_IsPresentingEnd = false;
    Marks().m_PremoveLocation.ReleaseAll();
    BoardView::ShowBackMove(move, [done] {
        AudioMgr::Instance().PlayEffect("V2/v2_Move_Piece_Player");
        if (done) done();
    });
}

void PuzzleBoardCtrl::ShowCannotMove() {
    AudioMgr::Instance().PlayEffect("tap_piece_error");
}

void PuzzleBoardCtrl::PlayCapture(bool) {
    AudioMgr::Instance().PlayEffect(engine::Format("V3/Move_Capture_0{0}", _pieceCapturedCurrentSFXId));
    _pieceCapturedCurrentSFXId = _pieceCapturedCurrentSFXId % 3 + 1;
}

void PuzzleBoardCtrl::OnLetGo() {
    if (!m_PointSelectPiece && !m_IsMovingPiece) OnPieceHeld.Raise(false);
}

REGISTER_COMPONENT(PuzzleBoardCtrl);

}  // namespace braxel
