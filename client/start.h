#pragma once

namespace braxel {

// Connects the layers: each sets the callbacks of those below. Load the deployment before, and the scene
// "Boot" afterwards to start the game. Throws if a configuration file is invalid.
void StartClient();

}  // namespace braxel
