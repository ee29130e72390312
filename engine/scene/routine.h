#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

#include "engine/core/ref.h"

namespace engine {

class Component;
class RoutineRun;

// Something a routine can wait for; asked once a frame from the next frame on.
class Wait {
public:
    virtual ~Wait() = default;
    virtual bool IsOver() = 0;
};

// The handle of a started routine. Stopping works at any time, also from inside it and twice.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : run_(std::move(run)) {}

    bool IsRunning() const;
    void Stop();
    const std::shared_ptr<RoutineRun>& Run() const { return run_; }

private:
    std::shared_ptr<RoutineRun> run_;
};

// A function that waits between its steps:
//
//     Routine Countdown() { for (;;) { Refresh(); co_await Seconds(1); } }
//
// Start it with Component::StartRoutine. Take arguments by value: they live as long as the routine.
class Routine {
public:
    struct promise_type;

    Routine(Routine&& other) noexcept;
    ~Routine();

private:
    friend class RoutineRun;
    explicit Routine(std::coroutine_handle<promise_type> frame) : frame_(frame) {}

    std::coroutine_handle<promise_type> frame_;
};

// All waits end in the routine step of a frame, never in the one in which they began.
struct NextFrame {};
struct Seconds {  // of frame time; 0 is the next frame
    float seconds;
};
struct RealSeconds {  // also counting while the machine sleeps
    double seconds;
};
struct EndOfFrame {};  // after this frame's updates and movements, before it is drawn
struct Until {
    std::function<bool()> test;
};
// Also to be waited for: another Routine (started by the waiting), a RoutineHandle, and a
// std::shared_ptr<Wait>, which tweens and HTTP requests hand out.

}  // namespace engine
