#include "engine/anim/tween_run.h"

#include <algorithm>

#include "engine/core/call_out.h"
#include "engine/core/clock.h"

namespace engine {

void TweenRun::SetTarget(const TweenTarget& target) {
    part_ = target.part_;
    control_ = target.control_;
    hasTarget_ = true;
}

void TweenRun::GoTo(double time, bool withCalls) {
    time -= delay_;
    if (time < -kTimeTolerance || !IsRunning()) return;
    const auto self = shared_from_this();  // a callback may release the last other reference
    if (!begun_) {
        begun_ = true;
        if (!CallOut("start of a tween", {}, [&] { Begin(); })) over_ = true;
    }
    started_ = true;
    if (!IsRunning()) return;
    const double length = Length();
    const bool ends = time + kTimeTolerance >= length;
    if (!CallOut("tween", {}, [&] { Show(ends ? length : std::max(time, 0.0), withCalls); })) over_ = true;
    if (withCalls && IsRunning()) Report(Moment::Update, "step of a tween");
    if (!ends || !IsRunning()) return;
    over_ = true;
    if (withCalls) Report(Moment::Complete, "end of a tween");
}

void TweenRun::Kill() {
    if (!IsRunning()) return;
    over_ = true;
    OnKilled();
}

void TweenRun::BeginNow() {
    begun_ = true;
    Begin();
    if (length_ <= 0) Show(0, false);
}

void TweenRun::Postpone(float delay) {
    // A tween without duration has already shown its end value.
    if (begun_ && length_ <= 0 && !started_) GoBack();
    begun_ = false;
    delay_ = std::max(delay, 0.f);
}

void TweenRun::SetCallback(Moment moment, std::unique_ptr<Delegate<>> callback) {
    callbacks_[static_cast<std::size_t>(moment)] = std::move(callback);
}

void TweenRun::Report(Moment moment, const char* name) {
    auto& callback = callbacks_[static_cast<std::size_t>(moment)];
    if (!callback || callback->IsGone()) return;
    // Moved out before the call, because the callback may set another one.
    auto running = std::move(callback);
    CallOut(name, {}, [&] { (*running)(); });
    if (!callback && moment == Moment::Update) callback = std::move(running);
}

void TweenRun::Find(const TweenTarget& target, TweenKind kind,
                    std::vector<std::shared_ptr<TweenRun>>& found) {
    if (hasTarget_ && control_ == target.control_ && (kind == TweenKind::Any || kind == kind_) &&
        IsRunning()) {
        found.push_back(shared_from_this());
    }
}

}  // namespace engine
