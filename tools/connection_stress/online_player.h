#pragma once

#include <cstdint>
#include <functional>

#include "engine/core/clock.h"
#include "engine/testing/temp_folder.h"

// The client's network without the rest of the game: signed in as one player, whose thread this is.
class OnlinePlayer {
public:
    // `gatePort` is asked for the server.
    explicit OnlinePlayer(std::uint16_t gatePort);
    ~OnlinePlayer();

    // Runs the client until `test` is true. Throws when that takes longer than anybody would wait.
    void PlayUntil(const std::function<bool()>& test);
    // For the client alone time has passed.
    void Skip(double seconds) { clock_.skipped += seconds; }

    std::int64_t Token() const { return token_; }

private:
    struct SkippingClock : engine::Clock {
        double RealTime() const override { return Clock::RealTime() + skipped; }
        double skipped = 0;
    };

    void PlayFrame();

    engine::TempFolder folder_;
    SkippingClock clock_;
    std::int64_t token_ = 0;
};
