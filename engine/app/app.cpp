#include "engine/app/app.h"

#include <chrono>
#include <thread>

#include "engine/app/frame_loop.h"
#include "engine/app/window.h"
#include "engine/core/call_out.h"
#include "engine/core/clock.h"
#include "engine/core/main_thread_queue.h"

namespace engine {
namespace {

// Some effects move by frames, so faster displays must not hurry them.
constexpr std::chrono::nanoseconds kFrame{1'000'000'000 / 60};

constexpr std::chrono::seconds kLongestFinish(2);
constexpr std::chrono::milliseconds kFinishPause(5), kPause(100);

}  // namespace

App& App::Get() {
    static App& app = *new App;
    return app;
}

void App::Pause() {
    paused_ = true;
    finishUntil_ = std::chrono::steady_clock::now() + kLongestFinish;
    onPause.RaiseEach("pause");
}

void App::Resume() {
    paused_ = false;
    Clock::Get().SkipAway();
    onResume.RaiseEach("resume");
}

void App::DeliverQuit() {
    if (!paused_) Pause();
    finishUntil_ = std::chrono::steady_clock::now() + kLongestFinish;
    while (FinishSome()) std::this_thread::sleep_for(kFinishPause);
    onQuit.RaiseEach("quit");
}

bool App::FinishSome() {
    if (!finish || std::chrono::steady_clock::now() > finishUntil_) return false;
    MainThreadQueue::Get().TakeBatch();
    MainThreadQueue::Get().RunBatch();
    bool isBusy = false;
    CallOut("finishing", {}, [&] { isBusy = finish(); });
    return isBusy;
}

void App::Run(const WindowOptions& options, const std::function<void()>& start) {
    Window window(options);
    start();
    auto next = std::chrono::steady_clock::now();
    while (!quitting_) {
        if (paused_) {
            window.WaitForEvents(FinishSome() ? kFinishPause : kPause);
            next = std::chrono::steady_clock::now();
            continue;
        }
        FrameLoop::Get().RunFrame();
        next = std::max(next + kFrame, std::chrono::steady_clock::now() - kFrame);
        std::this_thread::sleep_until(next);
    }
    window.Hide();
    DeliverQuit();
}

}  // namespace engine
