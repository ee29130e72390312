#pragma once

namespace braxel {

// Where things around the board go, in units above the middle of the screen. The cameras show at least 4.5
// world units up and down, 200 screen units each where the board has its full width.
struct TableMeasures {
    static TableMeasures Now();

    bool isWide;       // the board leaves room at its sides, and little above and below
    float boardEdge;   // half the height of the board with its frame
    float screenEdge;  // half the height of the screen
    float barTop;      // the upper edge of the buttons at the bottom
    float head;        // the size of the opponent's head
    float moves;       // the middle of the strip of moves
};

}  // namespace braxel
