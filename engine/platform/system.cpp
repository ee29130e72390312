#include "engine/platform/system.h"

#include <SDL2/SDL.h>

#include "engine/core/log.h"

namespace engine {

bool OpenAddress(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://") &&
        !address.starts_with("mailto:")) {
        log::Warning("an address of another kind than http, https and mailto is not opened");
        return false;
    }
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    log::Warning("the address can't be opened: {}", SDL_GetError());
    return false;
}

void SetClipboard(const std::string& text) {
    if (SDL_SetClipboardText(text.c_str()) != 0)
        log::Warning("the clipboard takes no text: {}", SDL_GetError());
}

std::string GetClipboard() {
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

std::string UrlEscape(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        const bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                           std::string_view("-_.~").find(c) != std::string_view::npos;
        if (plain) {
            escaped += c;
        } else if (c == '\n') {
            escaped += "%0D%0A";
        } else if (c != '\r') {
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
        }
    }
    return escaped;
}

}  // namespace engine
