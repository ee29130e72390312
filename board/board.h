#pragma once

namespace braxel {

// Makes the scene of games show them. Before the boot scene loads.
void StartBoard();

}  // namespace braxel
