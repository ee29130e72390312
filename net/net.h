#pragma once

namespace braxel {

// Connects the network to the application. Call before the boot scene loads.
void StartNet();

}  // namespace braxel
