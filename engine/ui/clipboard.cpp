#include "engine/ui/clipboard.h"

#include <SDL2/SDL.h>

#include "engine/core/log.h"

namespace engine {

// Without a display the program has a clipboard of its own.
static std::string ownClipboard;

void SetClipboard(const std::string& text) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) {
        ownClipboard = text;
        return;
    }
    if (SDL_SetClipboardText(text.c_str()) != 0)
        log::Warning("the text can't be copied to the clipboard: {}", SDL_GetError());
}

std::string GetClipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return ownClipboard;
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

}  // namespace engine
