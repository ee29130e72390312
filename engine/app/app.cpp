#include "engine/app/app.h"

#include <chrono>
#include <thread>

#include "engine/app/frame_loop.h"
#include "engine/app/window.h"
#include "engine/core/clock.h"

namespace engine {
namespace {

// Some effects move by frames, so faster displays must not hurry them.
constexpr std::chrono::nanoseconds kFrame{1'000'000'000 / 60};

}  // namespace

App& App::Get() {
    static App& app = *new App;
    return app;
}

void App::Pause() {
    paused_ = true;
    onPause.RaiseEach("pause");
}

void App::Resume() {
    paused_ = false;
    Clock::Get().SkipAway();
    onResume.RaiseEach("resume");
}

void App::DeliverQuit() {
    if (!paused_) Pause();
    onQuit.RaiseEach("quit");
}

void App::Run(const WindowOptions& options, const std::function<void()>& start) {
    Window window(options);
    start();
    auto next = std::chrono::steady_clock::now();
    while (!quitting_) {
        if (paused_) {
            window.WaitForEvents();
            next = std::chrono::steady_clock::now();
            continue;
        }
        FrameLoop::Get().RunFrame();
        next = std::max(next + kFrame, std::chrono::steady_clock::now() - kFrame);
        std::this_thread::sleep_until(next);
    }
    DeliverQuit();
}

}  // namespace engine
