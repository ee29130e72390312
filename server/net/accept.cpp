#include "server/net/accept.h"

#include <chrono>

#include "server/log.h"

namespace server {

asio::awaitable<void> Accept(asio::ip::tcp::acceptor& acceptor,
                             std::function<void(asio::ip::tcp::socket)> connected) {
    asio::steady_timer pause(acceptor.get_executor());
    while (acceptor.is_open()) {
        asio::error_code error;
        asio::ip::tcp::socket socket =
            co_await acceptor.async_accept(asio::redirect_error(asio::use_awaitable, error));
        if (!error) {
            connected(std::move(socket));
            continue;
        }
        if (error == asio::error::operation_aborted) co_return;
        // For example without free file descriptors, which may be available again soon.
        Log("a client could not connect: {}", error.message());
        pause.expires_after(std::chrono::milliseconds(200));
        co_await pause.async_wait(asio::use_awaitable);
    }
}

}  // namespace server
