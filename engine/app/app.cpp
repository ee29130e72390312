#include "engine/app/app.h"

#include <chrono>
#include <thread>

#include "engine/core/call_out.h"
#include "engine/core/clock.h"
#include "engine/core/main_thread_queue.h"

namespace engine {
namespace {

// Limits how long a closed program may go on in the background, where nobody would notice it.
constexpr std::chrono::seconds kMaxFinish(15);
constexpr std::chrono::milliseconds kPause(20);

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

void App::Quit() {
    if (!quitBy_) quitBy_ = std::chrono::steady_clock::now() + kMaxFinish;
}

void App::DeliverQuit() {
    if (!paused_) Pause();
    Quit();
    while (!IsDone()) std::this_thread::sleep_for(kPause);
    quitBy_.reset();
    onQuit.RaiseEach("quit");
}

bool App::GoOn() {
    MainThreadQueue::Get().TakeBatch();
    MainThreadQueue::Get().RunBatch();
    bool isBusy = false;
    if (goOn) CallOut("background work", {}, [&] { isBusy = goOn(); });
    return isBusy;
}

bool App::IsDone() {
    const bool isBusy = GoOn();
    return quitBy_ && (!isBusy || std::chrono::steady_clock::now() > *quitBy_);
}

}  // namespace engine
