#include "chess/game/board_geometry.h"

#include <algorithm>
#include <cmath>

#include "chess/game/game_mgr.h"
#include "chess/game/game_play.h"
#include "chess/game/i_board.h"
#include "chess/game/i_game.h"
#include "chess/rules/piece.h"

namespace braxel {
namespace {

constexpr float kEdge = 2.5f;

int Cell(float position, float size) {
    return static_cast<int>(std::floor((position + kEdge) / size));
}
bool IsCell(int cell) {
    return cell >= 0 && cell < 8;
}

}  // namespace

engine::Vec3 Geometry::PointFromGrid(Coord grid) {
    return {static_cast<float>(grid.fileIndex) * xOffest + startX,
            static_cast<float>(grid.rankIndex) * yOffest + startY, 0};
}

Coord Geometry::GridFromPoint(engine::Vec3 point) {
    return {std::clamp(Cell(point.x, xOffest), 0, 7), std::clamp(Cell(point.y, yOffest), 0, 7)};
}

bool Geometry::InBoard(engine::Vec3 point) {
    return IsCell(Cell(point.x, xOffest)) && IsCell(Cell(point.y, yOffest));
}

Coord Grid(Coord square) {
    return GameMgr::Instance().Game().SelfPlayer().Color() == Piece::Black ? square.Revert() : square;
}

engine::Vec3 Position(Coord square) {
    return Geometry::PointFromGrid(Grid(square));
}

Coord CoordFromPoint(engine::Vec3 point) {
    return Grid(Geometry::GridFromPoint(point));
}

engine::Vec3 UprightPoint(const IBoard& board, engine::Vec2 screen) {
    const engine::Vec3 point = board.BoardCamera().ScreenToWorld(screen);
    return board.IsFlipped() ? 2.f * board.Transform().Position() - point : point;
}

}  // namespace braxel
