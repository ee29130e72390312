#pragma once

namespace braxel {

// Layout metrics of the HUD, in canvas units from the centre of the screen. The cameras show at least 4.5
// world units above and below it. One world unit is 200 canvas units if the board has its full width.
struct HudLayout {
    static HudLayout Now();

    bool isWide;      // there is little room above and below the board
    float boardEdge;  // half the height of the board with its frame
    float barTop;     // the upper edge of the buttons at the bottom
    float head;       // the size of the opponent's head
    float moves;      // the middle of the strip of moves
};

}  // namespace braxel
