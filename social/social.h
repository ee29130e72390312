#pragma once

namespace braxel {

// Makes the player's friends arrive with each login. Before the boot scene loads.
void StartSocial();

}  // namespace braxel
