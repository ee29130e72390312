#pragma once

#include <cstdint>
#include <utility>

#include "engine/core/clock.h"

namespace engine {

// A rate limit: spreads work that comes all at once over several frames.
class FrameBudget {
public:
    explicit FrameBudget(int perFrame) : perFrame_(perFrame) {}

    // Returns false once the limit of this frame is reached. Try again in the next one.
    bool Take() {
        const std::int64_t now = Clock::Get().Frame();
        if (std::exchange(frame_, now) != now) taken_ = 0;
        return ++taken_ <= perFrame_;
    }

private:
    int perFrame_, taken_ = 0;
    std::int64_t frame_ = 0;
};

}  // namespace engine
