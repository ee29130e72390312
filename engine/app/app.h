#pragma once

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

    bool IsPaused() const { return paused_; }
    static bool IsKeyboardVisible() { return false; }  // no on-screen keyboard on this platform

    // Ends the program after the current frame, as closing the window does.
    void Quit() { quitting_ = true; }
    bool IsQuitting() const { return quitting_; }

    // What the window and tests report. A pause takes effect after the frame in which it comes.
    void Pause();
    void Resume();

    // Opens the window and runs frames until the player or the game ends the program.
    void Run(const WindowOptions& options);
    // Delivers pause, where it has not come yet, and quit.
    void DeliverQuit();

private:
    bool paused_ = false;
    bool quitting_ = false;
};

}  // namespace engine
