#include "engine/platform/activate_x11.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <X11/Xatom.h>

#include <optional>

namespace engine {
namespace {

constexpr long kUser = 2;  // the source of a request; window managers refuse many that come from programs
constexpr long kAllWorkspaces = -1;

std::optional<long> ReadNumber(Display* display, ::Window window, const char* property) {
    Atom type;
    int format;
    unsigned long count = 0, rest;
    unsigned char* data = nullptr;
    XGetWindowProperty(display, window, XInternAtom(display, property, False), 0, 1, False, XA_CARDINAL,
                       &type, &format, &count, &rest, &data);
    std::optional<long> number;
    if (count > 0) number = *reinterpret_cast<long*>(data);
    if (data) XFree(data);
    return number;
}

void AskWindowManager(const SDL_SysWMinfo& info, const char* request, long first, long second) {
    Display* display = info.info.x11.display;
    XEvent event{};
    event.xclient.type = ClientMessage;
    event.xclient.window = info.info.x11.window;
    event.xclient.message_type = XInternAtom(display, request, False);
    event.xclient.format = 32;
    event.xclient.data.l[0] = first;
    event.xclient.data.l[1] = second;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask,
               &event);
}

}  // namespace

void ActivateOnX11(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    Display* display = info.info.x11.display;
    // Some window managers would only highlight a window on another workspace.
    const auto workspace = ReadNumber(display, DefaultRootWindow(display), "_NET_CURRENT_DESKTOP");
    if (workspace && ReadNumber(display, info.info.x11.window, "_NET_WM_DESKTOP") != kAllWorkspaces)
        AskWindowManager(info, "_NET_WM_DESKTOP", *workspace, kUser);
    AskWindowManager(info, "_NET_ACTIVE_WINDOW", kUser, CurrentTime);
    XFlush(display);
}

}  // namespace engine
