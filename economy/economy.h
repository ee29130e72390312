#pragma once

namespace braxel {

// Makes what the player owns arrive with each login. Before the boot scene loads.
void StartEconomy();

}  // namespace braxel
