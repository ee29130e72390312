#pragma once

namespace braxel {

// What happens to the open panels when the scene changes.

// For a scene without a way back: closes all panels, the profile included.
void LeavePanels();

// For a scene that returns to the lobby: hides the open panels until ShowHiddenPanels.
void HidePanels();
void ShowHiddenPanels();

}  // namespace braxel
