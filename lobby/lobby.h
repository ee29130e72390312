#pragma once

namespace braxel {

// Gives the lobby's scene to the scene manager. Before the boot scene loads.
void StartLobby();

}  // namespace braxel
