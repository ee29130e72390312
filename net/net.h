#pragma once

namespace braxel {

// Hooks the connection and the login into the application. Before the boot scene loads.
void StartNet();

}  // namespace braxel
