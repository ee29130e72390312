#pragma once

#include <chrono>
#include <functional>
#include <optional>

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

    // What goes on without frames: called many times a second while the game is paused, and after the window
    // was closed until it answers that nothing is left to do, for 15 seconds at most. What was posted to the
    // main thread runs as well.
    std::function<bool()> goOn;

    bool IsPaused() const { return paused_; }

    // Closes the window after the present frame, as the player does, and ends the program once nothing is
    // left to do.
    void Quit();
    void Stay() { quitBy_.reset(); }  // for whoever starts it again before that

    // What window and tests report. The frame in which a pause comes is finished; then none runs until the
    // game is resumed.
    void Pause();
    void Resume();
    void DeliverQuit();
    bool GoOn();  // one more call of `goOn`

    // Opens the window, calls `start` and runs frames until the player or the game ends the program.
    void Run(const WindowOptions& options, const std::function<void()>& start);

private:
    bool IsDone();

    bool paused_ = false;
    std::optional<std::chrono::steady_clock::time_point> quitBy_;
};

}  // namespace engine
