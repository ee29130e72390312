#pragma once

#include <string>

namespace braxel {

// Where the lobby leads to.
struct LobbyLinks {
    // A panel by its name, on the Panel layer. One that does not exist writes a line to the log.
    static void OpenPanel(const std::string& name);
};

}  // namespace braxel
