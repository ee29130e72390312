#include "engine/platform/open_address.h"

#include <SDL2/SDL.h>

#include "engine/core/log.h"

namespace engine {

bool OpenAddress(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://") &&
        !address.starts_with("mailto:")) {
        log::Warning("only http, https and mailto addresses can be opened");
        return false;
    }
    // Automated players tap on everything, and would fill the desktop with browser windows.
    const char* display = SDL_GetCurrentVideoDriver();
    if (!display || display == std::string("offscreen")) {
        log::Warning("there is no display to open {} on", address.substr(0, address.find('?')));
        return false;
    }
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    log::Warning("the address can't be opened: {}", SDL_GetError());
    return false;
}

}  // namespace engine
