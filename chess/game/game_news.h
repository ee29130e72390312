#pragma once

namespace braxel {

// Registers the handlers that update the player's games from server messages.
void HandleGameNews();

}  // namespace braxel
