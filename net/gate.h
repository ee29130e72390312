#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "net/connect_error.h"

namespace braxel {

// The gate's answer about the game server. Without an address nobody is let in. That lasts until the end of
// the maintenance; if there is no end, this version of the client isn't accepted.
struct GateAnswer {
    std::string host;
    std::string port;
    std::int64_t maintenanceEnd = 0;  // Unix time

    bool HasServer() const { return !host.empty(); }

    // Returns nothing if the text doesn't come from the gate, such as a proxy's page, or if a server's
    // address is missing.
    static std::optional<GateAnswer> Parse(std::string_view text);
};

// Calls `done` on the main thread. The answer is only valid without an error.
void AskGate(std::function<void(ConnectError error, const GateAnswer& answer)> done);

}  // namespace braxel
