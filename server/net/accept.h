#pragma once

#include <asio.hpp>
#include <functional>

namespace server {

// Hands over each client that connects, until the acceptor is closed.
asio::awaitable<void> Accept(asio::ip::tcp::acceptor& acceptor,
                             std::function<void(asio::ip::tcp::socket)> connected);

}  // namespace server
