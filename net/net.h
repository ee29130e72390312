#pragma once

namespace braxel {

// Connects network and login to the application. Call before the boot scene loads.
void StartNet();

}  // namespace braxel
