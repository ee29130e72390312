#include "server/net/gate.h"

#include <fmt/format.h>

#include <charconv>
#include <chrono>
#include <nlohmann/json.hpp>
#include <regex>

#include "server/net/accept.h"

namespace server {
namespace {

using asio::ip::tcp;

constexpr std::size_t kMaximumRequest = 8192;
constexpr auto kRequestTimeout = std::chrono::seconds(10);

// The page that a browser shows for an invitation link.
constexpr std::string_view kInvitation = R"(<!doctype html>
<meta name="viewport" content="width=device-width">
<title>You are invited!</title>
<body style="background: #1C1F23; color: white; font: 20px sans-serif; text-align: center; padding: 4em 1em">
<h1>You are invited!</h1>
<p>Start the game with this page's address to accept:
<p><code id="command"></code>
<script>command.textContent = "client " + location.origin + location.pathname</script>
)";

std::string Response(std::string_view status, std::string_view type, std::string_view body) {
    return fmt::format("HTTP/1.1 {}\r\nContent-Type: {}\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}",
                       status, type, body.size(), body);
}

std::size_t ContentLength(std::string headers) {
    std::transform(headers.begin(), headers.end(), headers.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    const std::string name = "\r\ncontent-length:";
    auto begin = headers.find(name);
    if (begin == std::string::npos) return 0;
    begin = headers.find_first_not_of(' ', begin + name.size());
    std::size_t length = 0;
    std::from_chars(headers.data() + begin, headers.data() + headers.size(), length);
    return length;
}

// The fields contain only digits and dots, which forms don't encode.
std::string FormField(const std::string& form, const std::string& name) {
    const std::string key = "&" + name + "=";
    const auto begin = ("&" + form).find(key);
    if (begin == std::string::npos) return {};
    const auto value = begin + key.size() - 1;
    return form.substr(value, form.find('&', value) - value);
}

}  // namespace

Gate::Gate(tcp::acceptor acceptor, std::string token, std::uint16_t gamePort)
    : acceptor_(std::move(acceptor)), token_(std::move(token)), gamePort_(gamePort) {
    asio::co_spawn(acceptor_.get_executor(),
                   Accept(acceptor_,
                          [this](tcp::socket socket) {
                              auto client = std::make_shared<tcp::socket>(std::move(socket));
                              asio::co_spawn(client->get_executor(), Serve(client), asio::detached);
                          }),
                   asio::detached);
}

asio::awaitable<void> Gate::Serve(std::shared_ptr<tcp::socket> client) {
    tcp::socket& socket = *client;
    asio::steady_timer patience(socket.get_executor(), kRequestTimeout);
    patience.async_wait([client](const asio::error_code& error) {
        asio::error_code ignored;
        if (!error) client->close(ignored);
    });
    std::string text;
    const std::size_t head = co_await asio::async_read_until(
        socket, asio::dynamic_buffer(text, kMaximumRequest), "\r\n\r\n", asio::use_awaitable);
    const std::size_t length = ContentLength(text.substr(0, head));
    if (length > kMaximumRequest) co_return;
    if (text.size() < head + length) {
        co_await asio::async_read(socket, asio::dynamic_buffer(text),
                                  asio::transfer_exactly(head + length - text.size()), asio::use_awaitable);
    }
    // Clients can reach the game server at the same address as the gate.
    const std::string host = socket.local_endpoint().address().to_string();
    const std::string response = Respond(text.substr(0, text.find("\r\n")), text.substr(head, length), host);
    co_await asio::async_write(socket, asio::buffer(response), asio::use_awaitable);
    socket.shutdown(tcp::socket::shutdown_send);
}

std::string Gate::Respond(const std::string& request, const std::string& form,
                          const std::string& host) const {
    // The page tells its reader to paste the address into a terminal, so it must not contain another command.
    static const std::regex kLink("GET /invite/(friend|squad)[0-9]{1,20} HTTP/1\\.[01]");
    if (std::regex_match(request, kLink)) return Response("200 OK", "text/html; charset=utf-8", kInvitation);
    if (!request.starts_with("POST /GET ")) return Response("404 Not Found", "text/plain", "Nothing here.\n");
    if (FormField(form, "token") != token_)
        return Response("403 Forbidden", "text/plain", "The gate does not know this client.\n");
    nlohmann::json answer = nlohmann::json::object();
    if (state_ == State::Open) answer["gate"] = fmt::format("{}:{}", host, gamePort_);
    if (state_ == State::Maintenance) answer["Maintenance"] = maintenanceEnd_;
    return Response("200 OK", "application/json", answer.dump());
}

}  // namespace server
