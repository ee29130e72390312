#pragma once

namespace braxel {

// Gives the scene of the puzzles what it needs. Before the boot scene loads.
void StartPuzzles();

}  // namespace braxel
