#pragma once

namespace braxel {

// Functions for the open panels when the scene changes.

// For scenes that don't return to the lobby: closes all panels, including the profile.
void LeavePanels();

// For a scene that returns to the lobby: hides the open panels until ShowHiddenPanels.
void HidePanels();
void ShowHiddenPanels();

}  // namespace braxel
