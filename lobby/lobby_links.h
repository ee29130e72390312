#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/event.h"

namespace braxel {

// Where the lobby leads to. The features above it fill in their own before the boot scene loads; what nobody
// has filled in writes a line to the log.
struct LobbyLinks {
    LobbyLinks();
    static LobbyLinks& Get();

    std::function<void(std::int64_t uid)> showProfile;
    // A panel by its name, on the Panel layer.
    static void OpenPanel(const std::string& name);

    // The profile lies over the lobby, which hides its pages meanwhile.
    engine::Event<> onProfileOpened, onProfileClosed;
};

}  // namespace braxel
