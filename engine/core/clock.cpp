#include "engine/core/clock.h"

#include <time.h>

#include <algorithm>

namespace engine {
namespace {

// After a very long frame (a breakpoint, a busy machine) moving objects must not jump across the screen.
constexpr double kMaxFrameTime = 1.0 / 3;

class SystemClock : public Clock {};

}  // namespace

Clock* Clock::current = nullptr;

Clock& Clock::Get() {
    if (!current) static SystemClock system;
    return *current;
}

Clock::Clock() : previous_(current) {
    current = this;
}

Clock::~Clock() {
    Clock** place = &current;
    while (*place != this) place = &(*place)->previous_;
    *place = previous_;
}

double Clock::RealTime() const {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

WallTime Clock::Now() const {
    return std::chrono::system_clock::now();
}

void Clock::BeginFrame() {
    const double real = RealTime();
    const double passed = lastReal_ < 0 ? 0 : std::clamp(real - lastReal_, 0.0, kMaxFrameTime);
    lastReal_ = real;
    frameTime_ = static_cast<float>(passed * timeScale);
    gameTime_ += frameTime_;
    ++frame_;
}

void ManualClock::Advance(double seconds) {
    real += seconds;
    wall += std::chrono::duration_cast<WallTime::duration>(std::chrono::duration<double>(seconds));
}

}  // namespace engine
