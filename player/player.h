#pragma once

namespace braxel {

// Makes the player's data arrive with each login. Before the boot scene loads.
void StartPlayer();

}  // namespace braxel
