#include "engine/anim/tweens.h"

#include <algorithm>

#include "engine/app/frame_loop.h"
#include "engine/core/clock.h"

namespace engine {

Tweens& Tweens::Get() {
    static Tweens& tweens = *new Tweens;
    return tweens;
}

Tweens::Tweens() {
    FrameLoop::Get().Attach(FrameStep::Tweens, "tweens", [this] { Step(); });
    FrameLoop::Get().Attach(FrameStep::LastStart, "tweens without length", [this] { FinishInstant(); });
}

void Tweens::Start(std::shared_ptr<TweenRun> run) {
    run->bornIn_ = Clock::Get().Frame();
    runs_.push_back(std::move(run));
}

void Tweens::Take(const std::shared_ptr<TweenRun>& run) {
    // The run is nearly always the newest one. Its slot stays in the list, which may be iterated at the
    // moment.
    const auto place = std::find(runs_.rbegin(), runs_.rend(), run);
    if (place != runs_.rend()) *place = nullptr;
}

std::vector<std::shared_ptr<TweenRun>> Tweens::Find(const TweenTarget& target, TweenKind kind) const {
    std::vector<std::shared_ptr<TweenRun>> found;
    for (const auto& run : runs_) {
        if (run) run->Find(target, kind, found);
    }
    return found;
}

void Tweens::Step() {
    const Clock& clock = Clock::Get();
    for (std::size_t i = 0; i < runs_.size(); ++i) {
        const auto run = runs_[i];
        if (!run) continue;
        if (run->bornIn_ < clock.Frame()) {
            run->elapsed_ += clock.FrameTime();
            run->GoTo(run->elapsed_);
        } else if (run->End() <= 0) {
            run->GoTo(0);
        }
    }
    std::erase_if(runs_, [](const auto& run) { return !run || !run->IsRunning(); });
}

void Tweens::FinishInstant() {
    for (std::size_t i = 0; i < runs_.size(); ++i) {
        const auto run = runs_[i];
        if (run && run->bornIn_ == Clock::Get().Frame() && run->End() <= 0) run->GoTo(0);
    }
}

}  // namespace engine
