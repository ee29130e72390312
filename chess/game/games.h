#pragma once

namespace braxel {

// Makes the player's games arrive with each login, and keeps them up to date. Before the boot scene loads.
void StartGames();

}  // namespace braxel
