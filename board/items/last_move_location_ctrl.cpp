#include "board/items/last_move_location_ctrl.h"

#include "chess/game/i_board.h"
#include "chess/game/i_game.h"
#include "engine/scene/component_types.h"

namespace braxel {
namespace {

engine::Ref<MovablePiece> PieceOn(IGame& game, Coord square) {
    if (square == Coord::InvalidCoord) return {};
    return game.Board().Pieces()[static_cast<std::size_t>(square.SquareIndex())];
}

}  // namespace

void LastMoveLocationCtrl::Init(bool isStart, Coord coord, TestResult result) {
    m_IsStart = isStart;
    m_Coord = coord;
    m_Result = result;
    PlaceOn(coord);
    RefreshSprite();
}

void LastMoveLocationCtrl::RefreshSprite() {
    const std::string name = PictureName();
    Show(name);
    const bool isJudged = !m_IsStart && m_Result != TestResult::None;
    badge_->SetSprite(isJudged ? Picture(name + "Badge") : nullptr);
    if (m_IsStart || IsFlat() || m_Result != TestResult::None) return;
    if (const auto piece = PieceOn(*m_Game, m_Coord)) piece->SetLastMove();
}

std::string LastMoveLocationCtrl::PictureName() const {
    const std::string square = m_Coord.IsLightSquare() ? "lastWhite" : "lastBlack";
    if (m_Result == TestResult::None) return m_IsStart || IsFlat() ? square + Look() : "lastTargetPuzzle3d";
    if (m_IsStart) return square + "3d";
    return m_Result == TestResult::Correct ? "correct" : "incorrect";
}

void LastMoveLocationCtrl::OnInactive() {
    if (m_Game) {
        if (const auto piece = PieceOn(*m_Game, m_Coord)) piece->RevertLastMove();
    }
    SquareMark::OnInactive();
}

REGISTER_COMPONENT(LastMoveLocationCtrl);

}  // namespace braxel
