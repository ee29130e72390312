#include "engine/anim/timeline.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_types.h"

namespace engine {

REGISTER_COMPONENT(Timeline);

void Timeline::Evaluate() {
    if (!clip_) return;
    if (!bound_ || bound_->IsStale()) {
        bound_ = std::make_shared<BoundClips>(GetObject(), std::vector<BoundClips::Placed>{{0, clip_}});
    }
    const std::shared_ptr<const BoundClips> bound = bound_;  // a call of the clip may replace it
    bound->Pose(clip_->length > 0 ? std::clamp(time_ / clip_->length, 0.f, 1.f) : 1);
}

void Timeline::Play() {
    if (!clip_) return;
    if (!clip_->loops && time_ >= clip_->length) time_ = 0;
    playing_ = true;
}

void Timeline::Stop() {
    if (!playing_) return;
    playing_ = false;
    time_ = 0;
    onStopped.RaiseEach("stopped timeline");
}

void Timeline::OnShow() {
    BeginAnimating();
}

void Timeline::Animate(float seconds) {
    if (!playing_ || !IsEnabled() || !clip_) return;
    const float before = time_;
    time_ += seconds;
    const bool ends = !clip_->loops && time_ >= clip_->length;
    if (ends) time_ = clip_->length;
    const bool wraps = clip_->loops && clip_->length > 0 && time_ >= clip_->length;
    if (wraps) time_ = std::fmod(time_, clip_->length);
    Evaluate();

    const Ref<Timeline> self = this;
    const auto goesOn = [&] { return self && playing_; };
    if (clip_->length > 0) {
        const float from = before > 0 ? before / clip_->length : -1, to = time_ / clip_->length;
        bound_->Call(from, wraps ? 1 : to, goesOn);
        if (goesOn() && wraps) bound_->Call(-1, to, goesOn);
    }
    if (!goesOn() || !ends) return;
    playing_ = false;
    onStopped.RaiseEach("end of a timeline");
}

}  // namespace engine
