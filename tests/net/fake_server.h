#pragma once

#include <asio.hpp>
#include <functional>
#include <thread>

#include "framework/thread_manager.h"
#include "server/net/accept.h"
#include "server/net/connection.h"
#include "server/net/gate.h"

namespace braxel {

// A working gate, and a game server whose replies the test provides, on the main thread.
class FakeServer {
public:
    using Request = server::Connection::Request;

    FakeServer() {
        asio::co_spawn(
            io_,
            server::Accept(acceptor_, [this](asio::ip::tcp::socket socket) { OnClient(std::move(socket)); }),
            asio::detached);
        thread_ = std::thread([this] { io_.run(); });
    }
    ~FakeServer() {
        io_.stop();
        thread_.join();
    }

    std::uint16_t GatePort() const { return gate_.Port(); }
    void SetGate(server::Gate::State state, std::int64_t maintenanceEnd) {
        asio::post(io_, [=, this] { gate_.SetState(state, maintenanceEnd); });
    }
    void Send(std::int32_t clientMessageId, std::int32_t id, const std::string& payload) {
        asio::post(io_, [=, this] {
            if (client_) client_->Send(clientMessageId, id, payload);
        });
    }
    void Cut() {
        asio::post(io_, [this] {
            if (client_) client_->Close();
        });
    }

    std::function<void(const Request&)> onRequest = [](auto&) {};
    std::atomic<bool> hangsUp = false;  // closes every new connection
    std::atomic<int> connections = 0;

private:
    void OnClient(asio::ip::tcp::socket socket) {
        ++connections;
        if (hangsUp) return;
        client_ = std::make_shared<server::Connection>(std::move(socket));
        client_->Start(
            [this](server::Connection&, const Request& request) {
                ThreadManager::ExecuteOnMainThread([this, request] { onRequest(request); });
            },
            [](server::Connection&) {});
    }

    asio::io_context io_{1};
    asio::ip::tcp::endpoint any_{asio::ip::address_v4::loopback(), 0};
    asio::ip::tcp::acceptor acceptor_{io_, any_};
    server::Gate gate_{{io_, any_}, "100000", acceptor_.local_endpoint().port()};
    std::shared_ptr<server::Connection> client_;
    std::thread thread_;
};

}  // namespace braxel
