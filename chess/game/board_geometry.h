#pragma once

#include "chess/rules/coord.h"
#include "chess/rules/move.h"
#include "engine/core/math.h"

namespace braxel {

class IBoard;

// The board has 8 by 8 squares around the origin of the world, with x to the right and y up. Grid coordinates
// are counted as seen on the screen, from the lower left.
class Geometry {
public:
    static constexpr float startX = -2.1875f, startY = -2.1875f;  // the centre of the first square
    static constexpr float xOffest = 0.625f, yOffest = 0.625f;    // the size of a square

    static engine::Vec3 PointFromGrid(Coord grid);
    static Coord GridFromPoint(engine::Vec3 point);  // the nearest square
    static bool InBoard(engine::Vec3 point);
};

// Convert between squares and grid coordinates. Squares always count from white's side, while the grid counts
// from the side of the player on the screen.
Coord Grid(Coord square);
engine::Vec3 Position(Coord square);
Coord CoordFromPoint(engine::Vec3 point);

// Returns the world point below a position on the screen. If the board is flipped, it is the point where the
// same square will be once the board is turned back.
engine::Vec3 UprightPoint(const IBoard& board, engine::Vec2 screen);

}  // namespace braxel
