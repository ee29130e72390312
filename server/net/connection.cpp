#include "server/net/connection.h"

#include <array>
#include <chrono>

#include "server/log.h"

namespace server {
namespace {

constexpr std::int32_t kHeaderSize = 12;
constexpr std::int32_t kMaximumFrame = 16 << 20;
// Clients send a heartbeat every few seconds.
constexpr auto kLongestSilence = std::chrono::seconds(60);
constexpr std::size_t kMostUnsent = 10'000;

std::int32_t ReadInt(const char* bytes) {
    std::uint32_t value = 0;
    for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(bytes[i]);
    return static_cast<std::int32_t>(value);
}

void AppendInt(std::string& bytes, std::int32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8)
        bytes += static_cast<char>(static_cast<std::uint32_t>(value) >> shift);
}

}  // namespace

void Connection::Start(std::function<void(Connection&, const Request&)> receive,
                       std::function<void(Connection&)> close) {
    receive_ = std::move(receive);
    close_ = std::move(close);
    asio::error_code ignored;
    socket_.set_option(asio::ip::tcp::no_delay(true), ignored);
    socket_.set_option(asio::socket_base::keep_alive(true), ignored);
    asio::co_spawn(
        socket_.get_executor(), [self = shared_from_this()] { return self->Receive(); },
        [self = shared_from_this()](std::exception_ptr) {
            self->Close();
            self->close_(*self);
        });
}

asio::awaitable<void> Connection::Receive() {
    for (;;) {
        WatchForSilence();
        std::array<char, kHeaderSize> header;
        co_await asio::async_read(socket_, asio::buffer(header), asio::use_awaitable);
        const std::int32_t length = ReadInt(header.data());
        if (length < kHeaderSize || length > kMaximumFrame) {
            Log("closing a connection that sent a frame of {} bytes", length);
            co_return;
        }
        Request request{ReadInt(&header[4]), ReadInt(&header[8]), {}};
        // Grows with what really arrives.
        co_await asio::async_read(socket_, asio::dynamic_buffer(request.payload),
                                  asio::transfer_exactly(static_cast<std::size_t>(length - kHeaderSize)),
                                  asio::use_awaitable);
        receive_(*this, request);
    }
}

void Connection::WatchForSilence() {
    silence_.expires_after(kLongestSilence);
    silence_.async_wait([weak = weak_from_this()](const asio::error_code& error) {
        if (const auto self = weak.lock(); self && !error) self->Close();
    });
}

void Connection::Send(std::int32_t clientMessageId, std::int32_t messageId, const std::string& payload) {
    if (!socket_.is_open()) return;
    if (unsent_.size() >= kMostUnsent) return Close();
    std::string frame;
    frame.reserve(payload.size() + 16);
    AppendInt(frame, static_cast<std::int32_t>(payload.size() + 16));
    AppendInt(frame, 0);
    AppendInt(frame, clientMessageId);
    AppendInt(frame, messageId);
    frame += payload;
    unsent_.push_back(std::move(frame));
    if (unsent_.size() == 1) Write();
}

void Connection::Write() {
    asio::async_write(socket_, asio::buffer(unsent_.front()),
                      [self = shared_from_this()](const asio::error_code& error, std::size_t) {
                          if (error) return self->Close();
                          self->unsent_.pop_front();
                          if (!self->unsent_.empty()) self->Write();
                      });
}

void Connection::Close() {
    asio::error_code ignored;
    socket_.close(ignored);
}

}  // namespace server
