#pragma once

namespace braxel {

// Lets the player's games follow what the server tells of them.
void HandleGameNews();

}  // namespace braxel
