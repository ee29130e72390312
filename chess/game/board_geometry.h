#pragma once

#include "chess/rules/coord.h"
#include "chess/rules/move.h"
#include "engine/core/math.h"

namespace braxel {

class IBoard;

// Boards lie at the origin of the world: 8 by 8 squares around it, x to the right and y up. A grid square is
// counted as it is seen, from the lower left.
class Geometry {
public:
    static constexpr float startX = -2.1875f, startY = -2.1875f;  // the centre of the first square
    static constexpr float xOffest = 0.625f, yOffest = 0.625f;    // the size of a square

    static engine::Vec3 PointFromGrid(Coord grid);
    static Coord GridFromPoint(engine::Vec3 point);  // the nearest one
    static bool InBoard(engine::Vec3 point);
};

// The board is seen from the side of whoever plays the game on the screen. These are the only ones that turn
// it round for black; coordinates of the rules always count from white's side.
Coord Grid(Coord square);
engine::Vec3 Position(Coord square);
Coord CoordFromPoint(engine::Vec3 point);

// The world point of what the player sees at this position of the screen. If the board is flipped, it is the
// point where that will be once the board is turned back.
engine::Vec3 UprightPoint(const IBoard& board, engine::Vec2 screen);

}  // namespace braxel
