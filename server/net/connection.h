#pragma once

#include <asio.hpp>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>

namespace server {

// A client's socket. Frames in both directions begin with their whole length, big-endian like the other
// numbers:
//
//     client  [length][client message id][message id][message]
//     server  [length][0][client message id][message id][message]
class Connection : public std::enable_shared_from_this<Connection> {
public:
    struct Request {
        std::int32_t clientMessageId;
        std::int32_t messageId;
        std::string payload;
    };

    explicit Connection(asio::ip::tcp::socket socket)
        : socket_(std::move(socket)), silence_(socket_.get_executor()) {}

    // `receive` is called for each request, `close` once when the connection has ended.
    void Start(std::function<void(Connection&, const Request&)> receive,
               std::function<void(Connection&)> close);
    void Send(std::int32_t clientMessageId, std::int32_t messageId, const std::string& payload);
    void Close();

private:
    asio::awaitable<void> Receive();
    void WatchForSilence();
    void Write();

    asio::ip::tcp::socket socket_;
    asio::steady_timer silence_;
    std::function<void(Connection&, const Request&)> receive_;
    std::function<void(Connection&)> close_;
    std::deque<std::string> unsent_;
};

}  // namespace server
