#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace braxel {

// What the gate says about the game server. Without an address nobody is let in: until the maintenance ends,
// or, when there is none, with this version of the client.
struct GateAnswer {
    std::string host;
    std::string port;
    std::int64_t maintenanceEnd = 0;  // Unix time

    bool HasServer() const { return !host.empty(); }

    // None when it doesn't come from the gate, as a proxy's page, or names a server, but not where.
    static std::optional<GateAnswer> Parse(std::string_view text);
};

// Calls `done` on the main thread; without an answer when there is none that makes sense.
void AskGate(std::function<void(const std::optional<GateAnswer>&)> done);

}  // namespace braxel
