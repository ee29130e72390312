#pragma once

#include <asio.hpp>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace server {

// Tells clients over HTTP where the game server is: POST /GET with the form fields "token" and "version".
class Gate {
public:
    enum class State { Open, Maintenance, UpdateRequired };

    Gate(asio::ip::tcp::acceptor acceptor, std::string token, std::uint16_t gamePort);

    std::uint16_t Port() const { return acceptor_.local_endpoint().port(); }

    // While the gate isn't open, clients are told when the maintenance ends, or that they need a newer
    // version.
    void SetState(State state, std::int64_t maintenanceEnd = 0) {
        state_ = state;
        maintenanceEnd_ = maintenanceEnd;
    }

    // Returns nothing if there is no maintenance.
    std::optional<std::int64_t> MaintenanceEnd() const {
        return state_ == State::Maintenance ? std::optional(maintenanceEnd_) : std::nullopt;
    }

private:
    asio::awaitable<void> Serve(std::shared_ptr<asio::ip::tcp::socket> client);
    std::string Respond(const std::string& request, const std::string& form, const std::string& host) const;

    asio::ip::tcp::acceptor acceptor_;
    std::string token_;
    std::uint16_t gamePort_;
    State state_ = State::Open;
    std::int64_t maintenanceEnd_ = 0;
};

}  // namespace server
