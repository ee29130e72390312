#pragma once

namespace braxel {

// Reads all templates while the loading screen leaves, and keeps them, so that no later screen has to wait
// for its own.
void ReadTemplatesEarly();

}  // namespace braxel
