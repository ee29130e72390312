#pragma once

#include <chrono>
#include <functional>

#include "engine/core/event.h"

namespace engine {

struct WindowOptions;

// The life of the program as the game sees it.
class App {
public:
    static App& Get();

    // The window was minimised or hidden, and shown again. Losing the keyboard focus is neither.
    Event<> onPause;
    Event<> onResume;
    // Follows onPause, which has come already where the window was hidden.
    Event<> onQuit;

    // What must not wait for the next frame when a pause or the end comes: called every few milliseconds
    // until it answers false, for two seconds at most. What was posted to the main thread runs as well.
    std::function<bool()> finish;

    bool IsPaused() const { return paused_; }
    static bool IsKeyboardVisible() { return false; }  // there is no on-screen keyboard on this platform

    // Ends the program after the present frame, as closing the window does.
    void Quit() { quitting_ = true; }

    // What window and tests report. The frame in which a pause comes is finished; then none runs until the
    // game is resumed.
    void Pause();
    void Resume();
    void DeliverQuit();
    // One more call of `finish`, if it needs any.
    bool FinishSome();

    // Opens the window, calls `start` and runs frames until the player or the game ends the program.
    void Run(const WindowOptions& options, const std::function<void()>& start);

private:
    bool paused_ = false;
    std::chrono::steady_clock::time_point finishUntil_;
    bool quitting_ = false;
};

}  // namespace engine
