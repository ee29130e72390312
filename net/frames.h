#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace braxel {

// Every frame begins with its total length. All numbers are big-endian:
//
//     client  [length][client message id][message id][message]
//     server  [length][ignored][client message id][message id][message]
std::string ClientFrame(std::int32_t clientMessageId, std::int32_t messageId, std::string_view payload);

struct ServerFrame {
    std::int32_t clientMessageId;  // of the request that it answers; 0 for a notification
    std::int32_t messageId;
    std::string_view payload;

    static constexpr std::size_t kHeaderSize = 16;
    static ServerFrame Parse(std::string_view frame);
};

// Splits the data from the server into frames.
class FrameReader {
public:
    // Returns false if the rest of the data can't be trusted.
    using OnFrame = std::function<bool(std::string_view frame)>;

    // The buffer for the next bytes. Call `Received` with the number of bytes that were written.
    std::span<char> Room() { return std::span(buffer_).subspan(held_); }
    bool Received(std::size_t count, const OnFrame& onFrame);

private:
    std::vector<char> buffer_ = std::vector<char>(64 << 10);
    std::size_t held_ = 0;
};

}  // namespace braxel
