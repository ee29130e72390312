#pragma once

struct SDL_Window;

namespace engine {

// Brings a window of X11 to the player, even if it is minimised or on another workspace. SDL can't do that:
// it would wait until the player goes there. Does nothing on other desktops.
void ActivateOnX11(SDL_Window* window);

}  // namespace engine
