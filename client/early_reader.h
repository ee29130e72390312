#pragma once

namespace braxel {

// While the loading screen covers the game, reads all templates, and of each picture what there is to know
// before it is drawn, so that no later screen has to wait for them.
void ReadEarly();

}  // namespace braxel
