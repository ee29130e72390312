#pragma once

namespace braxel {

// Makes friends, squads and notices arrive with each login and follow what the server tells. Before the boot
// scene loads.
void StartSocial();

}  // namespace braxel
