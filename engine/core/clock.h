#pragma once

#include <chrono>
#include <cstdint>

namespace engine {

using WallTime = std::chrono::system_clock::time_point;

// Rounding errors make the sum of frame times fall short of a round number by less than this many seconds.
// Without this tolerance timers would be a frame late.
inline constexpr double kTimeTolerance = 1e-4;

// The game's only source of time. The frame loop advances it once a frame, so that the time is constant
// within a frame.
class Clock {
public:
    static Clock& Get();

    float FrameTime() const { return frameTime_; }  // seconds since the last frame, clamped and scaled
    double GameTime() const { return gameTime_; }   // the sum of all frame times
    std::int64_t Frame() const { return frame_; }

    virtual double RealTime() const;  // seconds, monotonic; also advances while the machine sleeps
    virtual WallTime Now() const;     // the device's clock, which may jump

    float timeScale = 1;

    void BeginFrame();
    // Call after a pause, whose length doesn't count as frame time.
    void SkipAway() { lastReal_ = RealTime(); }

    virtual ~Clock();

protected:
    // Get() returns the newest clock that exists.
    Clock();

private:
    static Clock* current;

    Clock* previous_;
    float frameTime_ = 0;
    double gameTime_ = 0;
    double lastReal_ = -1;
    std::int64_t frame_ = 0;
};

// A clock that only tests advance.
class ManualClock : public Clock {
public:
    double RealTime() const override { return real; }
    WallTime Now() const override { return wall; }
    // Advances real time and the date together.
    void Advance(double seconds);

    double real = 0;
    WallTime wall{std::chrono::seconds(1'800'000'000)};
};

}  // namespace engine
