#pragma once

#include <asio.hpp>
#include <atomic>
#include <memory>
#include <thread>
#include <vector>

#include "server/net/gate.h"

// Carries bytes between the client and the server, until it is told not to. Any thread.
class FaultyLine {
public:
    explicit FaultyLine(std::uint16_t serverPort);
    ~FaultyLine();

    // Of a gate that leads through this line.
    std::uint16_t GatePort() const { return gate_->Port(); }

    void Cut();
    void Tear();       // in the middle of whatever passes next
    void LoseReply();  // cuts when the server says something next, and drops that
    // The same when it next says what has this message id. `Losing` answers 0 once that has happened.
    void LoseMessage(int id);
    int Losing() const { return losing_; }
    // Lets the connection fall silent, but no new one, and what it holds arrive after so many seconds.
    void Silence(double seconds);
    void SetStalled(bool isStalled);
    void SetDelay(double seconds) { delay_ = seconds; }  // of all that passes, each way
    void SetDown(bool isDown);                           // drops new connections

    // When the trouble ended, and since when the client has been connected again; 0 as long as it isn't so.
    double ClearSince() const { return isStalled_ || isDown_ || isSilent_ ? 0 : clearSince_.load(); }
    double ConnectedSince() const;

private:
    using Socket = asio::ip::tcp::socket;
    struct Pair {
        Socket client, server;
        double silentUntil = 0;
    };

    asio::awaitable<void> Serve();
    asio::awaitable<void> Carry(std::shared_ptr<Pair> pair, Socket& from, Socket& to);

    asio::io_context io_{1};
    asio::ip::tcp::endpoint server_;
    asio::ip::tcp::acceptor acceptor_{io_, {asio::ip::address_v4::loopback(), 0}};
    std::unique_ptr<server::Gate> gate_;
    std::vector<std::weak_ptr<Pair>> pairs_;  // the newest is the last
    std::atomic<bool> isStalled_ = false, tears_ = false, losesReply_ = false, isDown_ = false,
                      isSilent_ = false;
    std::atomic<int> losing_ = 0;
    std::atomic<double> delay_ = 0, clearSince_, connectedSince_ = 0;
    std::thread thread_;
};
