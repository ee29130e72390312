#pragma once

#include <asio.hpp>
#include <atomic>
#include <cstdint>
#include <string>
#include <thread>
#include <vector>

// Hostile clients.
class Horde {
public:
    // `foreign` are ids of what belongs to others.
    Horde(int ofEachKind, std::uint16_t port, std::vector<std::int64_t> foreign);
    ~Horde();

    std::string Text() const;

private:
    using Kind = asio::awaitable<void> (Horde::*)(std::uint32_t seed);

    // Who is thrown out comes back.
    asio::awaitable<void> Repeat(Kind kind, std::uint32_t seed);

    // Asks for everything with anything, and now and then again.
    asio::awaitable<void> Forge(std::uint32_t seed);
    // Asks for what is long, and never reads it.
    asio::awaitable<void> Flood(std::uint32_t);
    // Passwords are dear to keep, and new players to fill.
    asio::awaitable<void> Register(std::uint32_t seed);
    // Lines that say nothing, or begin what they never end.
    asio::awaitable<void> Hoard(std::uint32_t);

    const std::uint16_t port_;
    const std::vector<std::int64_t> foreign_;
    asio::io_context io_;
    std::thread thread_;
    std::atomic<int> forged_ = 0, flooding_ = 0, registered_ = 0, silent_ = 0, cut_ = 0;
};
