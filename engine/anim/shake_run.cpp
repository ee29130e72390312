#include "engine/anim/shake_run.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/anim/tweens.h"
#include "engine/core/random.h"
#include "engine/scene/object.h"

namespace engine {

std::shared_ptr<TweenRun> ShakeRun::Start(const TweenTarget& target, TweenKind kind, float seconds,
                                          const Shake& shake) {
    for (const auto& other : Tweens::Get().Find(target, kind)) {
        if (dynamic_cast<ShakeRun*>(other.get())) other->Complete(false);
    }
    auto run = std::make_shared<ShakeRun>(target.GetObject(), kind, seconds, shake);
    run->SetTarget(target);
    run->BeginNow();
    Tweens::Get().Start(run);
    return run;
}

ShakeRun::ShakeRun(Object& object, TweenKind kind, float seconds, const Shake& shake)
    : TweenRun(kind, seconds), object_(object), rotates_(kind == TweenKind::Rotation), shake_(shake) {}

void ShakeRun::Begin() {
    rest_ = rotates_ ? object_.GetTransform().LocalRotation() : object_.GetTransform().LocalPosition();

    const int count = std::max(static_cast<int>(static_cast<double>(shake_.vibrato) * Length()), 2);
    Random& random = Random::Get();
    // Each axis swings back and forth. The swings get less regular with more randomness.
    Vec3 angles;
    for (int axis = 0; axis < 3; ++axis) angles[axis] = random.Range(0, 2) == 0 ? 0.f : 180.f;
    swings_.assign(1, Vec3(0));
    for (int i = 0; i < count - 1; ++i) {
        const float fade = shake_.fadeOut ? 1 - static_cast<float>(i) / static_cast<float>(count) : 1;
        Vec3 swing;
        for (int axis = 0; axis < 3; ++axis) {
            const float angle = angles[axis] + random.Real(-shake_.randomness, shake_.randomness) / 2;
            swing[axis] = shake_.strength[axis] * fade * std::cos(angle * std::numbers::pi_v<float> / 180);
            angles[axis] += 180;
        }
        swings_.push_back(swing);
    }
    swings_.emplace_back(0);
}

void ShakeRun::Show(double time, bool) {
    const double length = Length();
    if (time >= length) return Write({0, 0, 0});
    const double place = time / length * static_cast<double>(swings_.size() - 1);
    const auto swing = static_cast<std::size_t>(place);
    const Vec3 from = swings_[swing], to = swings_[swing + 1];
    Write(from + (to - from) * Curve(Ease::InOutSine)(static_cast<float>(place - std::floor(place))));
}

void ShakeRun::Write(Vec3 offset) {
    if (!begun_) return;
    if (rotates_) {
        object_.GetTransform().SetLocalRotation(rest_ + offset);
    } else {
        object_.GetTransform().SetLocalPosition(rest_ + offset);
    }
}

}  // namespace engine
