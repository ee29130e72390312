#include "engine/anim/ui_animator.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/render/group.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

REGISTER_COMPONENT(UIAnimator);

Vec3 UIAnimator::Track::Read(const std::string& text) {
    float number = 0;
    Vec3 numbers;
    if (text.find(' ') != std::string::npos) {
        FromText(text, numbers);
        return numbers;
    }
    FromText(text, number);
    return Vec3(number);
}

template <class Self, class Use>
void UIAnimator::EachTrack(Self& self, Use use) {
    for (auto& track : self.moves_) use(Kind::Move, track);
    for (auto& track : self.rotations_) use(Kind::Rotate, track);
    for (auto& track : self.scales_) use(Kind::Scale, track);
    for (auto& track : self.fades_) use(Kind::Fade, track);
}

Vec3 UIAnimator::Read(Kind kind) const {
    switch (kind) {
        case Kind::Move:
            return GetRect().AnchoredPosition3D();
        case Kind::Rotate:
            return GetRect().LocalRotation();
        case Kind::Scale:
            return GetRect().LocalScale();
        case Kind::Fade:
            return Vec3(GetObject().Get<Group>()->alpha);
    }
    return {};
}

void UIAnimator::Write(Kind kind, Vec3 value) {
    switch (kind) {
        case Kind::Move:
            return GetRect().SetAnchoredPosition3D(value);
        case Kind::Rotate:
            return GetRect().SetLocalRotation(value);
        case Kind::Scale:
            return GetRect().SetLocalScale(value);
        case Kind::Fade:
            GetObject().Get<Group>()->alpha = value.x;
    }
}

float UIAnimator::Length() const {
    float length = 0;
    EachTrack(*this,
              [&](Kind, const Track& track) { length = std::max(length, track.delay + track.seconds); });
    return length;
}

void UIAnimator::PlayFromTo(float from, float to) {
    if (from <= to) {
        EachTrack(*this,
                  [&](Kind kind, Track& track) { track.start = track.hasFrom ? track.from : Read(kind); });
    }
    end_ = to;
    Show(from);
    if (from == to) {
        playing_ = false;
        EndAnimating();
        return;
    }
    playing_ = true;
    BeginAnimating();
    onStarted.RaiseEach("start of an animation");
}

void UIAnimator::Stop() {
    if (!playing_) return;
    playing_ = false;
    EndAnimating();
    onStopped.RaiseEach("stopped animation");
}

void UIAnimator::ResetToStart() {
    EachTrack(*this, [&](Kind kind, const Track& track) {
        if (track.hasFrom) Write(kind, track.from);
    });
}

void UIAnimator::Show(float progress) {
    progress_ = progress;
    const float time = progress * Length();
    EachTrack(*this, [&](Kind kind, const Track& track) {
        const float share = track.seconds > 0 ? std::clamp((time - track.delay) / track.seconds, 0.f, 1.f)
                                              : (time >= track.delay ? 1.f : 0.f);
        Write(kind, track.start + (track.to - track.start) * track.ease(share));
    });
}

void UIAnimator::Animate(float seconds) {
    if (GetLife().IsOver()) return EndAnimating();
    const float length = Length();
    const float step = length > 0 ? seconds / length : 1;
    const float left = std::abs(end_ - progress_) - step;
    const bool ends = left * length < kTimeTolerance;
    Show(ends ? end_ : progress_ + (end_ > progress_ ? step : -step));
    if (!ends) return;
    const Ref<UIAnimator> self = this;
    Stop();
    if (self) onFinished.RaiseEach("end of an animation");
}

}  // namespace engine
