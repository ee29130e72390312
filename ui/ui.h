#pragma once

namespace braxel {

// Gives start-up, connection and login their panels. Before the boot scene loads.
void StartUI();

}  // namespace braxel
