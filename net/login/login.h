#pragma once

namespace braxel {

// Registers the login with the network. Call after StartNet, before the boot scene loads.
void StartLogin();

}  // namespace braxel
