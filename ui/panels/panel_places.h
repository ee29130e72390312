#pragma once

namespace braxel {

// What scenes do with the panels of the place that the player leaves.

// For a scene that leads nowhere back: closes also the profile, which would cover the new place or lie below
// it.
void LeavePanels();

// For a scene from which the player comes back to the lobby as it is now, with all that lies on it.
void HidePanels();
void ShowHiddenPanels();

}  // namespace braxel
