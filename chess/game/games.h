#pragma once

namespace braxel {

// Registers the receivers for the player's games. Call before the boot scene loads.
void StartGames();

}  // namespace braxel
