#pragma once

namespace braxel {

// These hide or close the open panels when the scene changes.

// For a scene that brings its own panels: closes the open ones, including the profile.
void LeavePanels();

// For a scene from which the player returns to the same panels: hides them until ShowHiddenPanels.
void HidePanels();
void ShowHiddenPanels();

}  // namespace braxel
