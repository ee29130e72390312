#include "engine/anim/tween.h"

#include <cmath>

#include "engine/anim/shake_run.h"
#include "engine/anim/tweens.h"
#include "engine/render/graphic.h"
#include "engine/render/group.h"
#include "engine/scene/object.h"

namespace engine {
namespace {

using Numbers = glm::dvec4;

// Interpolates a value that is accessed through `Read` and `Write`.
template <class Read, class Write>
class ValueRun final : public TweenRun {
public:
    ValueRun(TweenKind kind, float seconds, Numbers to, Read read, Write write)
        : TweenRun(kind, seconds), to_(to), read_(std::move(read)), write_(std::move(write)) {
        for (int i = 0; i < 4; ++i) keepsSome_ |= std::isnan(to_[i]);
    }

    void SetEase(Curve curve) override {
        curve_ = std::move(curve);
        if (begun_ && Length() <= 0) Show(0, false);
    }

protected:
    void Begin() override { from_ = read_(); }
    void Show(double time, bool) override {
        const double length = Length();
        const double progress = curve_(length > 0 ? static_cast<float>(time / length) : 1.f);
        // Exactly the end value, which the sum might miss by a rounding error.
        WriteAll(progress == 1 ? to_ : from_ + (to_ - from_) * progress);
    }
    void GoBack() override { WriteAll(from_); }

private:
    void WriteAll(Numbers value) {
        if (keepsSome_) {
            const Numbers present = read_();
            for (int i = 0; i < 4; ++i) {
                if (std::isnan(to_[i])) value[i] = present[i];
            }
        }
        write_(value);
    }

    Numbers from_{0}, to_;
    Curve curve_;
    Read read_;
    Write write_;
    bool keepsSome_ = false;
};

template <class Read, class Write>
std::shared_ptr<TweenRun> Start(const TweenTarget& target, TweenKind kind, float seconds, Numbers to,
                                Read read, Write write) {
    auto run = std::make_shared<ValueRun<Read, Write>>(kind, seconds, to, std::move(read), std::move(write));
    run->SetTarget(target);
    run->BeginNow();
    Tweens::Get().Start(run);
    return run;
}

Numbers Three(Vec3 value) {
    return {value, 0};
}
Numbers Two(Vec2 value) {
    return {value, 0, 0};
}

}  // namespace

TweenTarget::TweenTarget(Object& object) : part_(object.GetLife()), control_(part_), object_(&object) {}
TweenTarget::TweenTarget(Transform& transform) : TweenTarget(transform.GetObject()) {}
TweenTarget::TweenTarget(Component& component) : TweenTarget(component.GetObject()) {
    part_ = component.GetLife();
}
TweenTarget::TweenTarget(Tracked& other) : part_(other.GetLife()), control_(part_) {}

Object& TweenTarget::GetObject() const {
    if (!object_) throw std::invalid_argument("this tween needs a target in the scene");
    return *object_;
}

Tween Tween::Move(TweenTarget target, Vec3 worldPosition, float seconds) {
    return Tween(Start(
        target, TweenKind::Position, seconds, Three(worldPosition),
        [object = &target.GetObject()] { return Three(object->GetTransform().Position()); },
        [object = &target.GetObject()](const Numbers& to) { object->GetTransform().SetPosition(to); }));
}

Tween Tween::MoveLocal(TweenTarget target, Vec3 position, float seconds) {
    return Tween(Start(
        target, TweenKind::Position, seconds, Three(position),
        [object = &target.GetObject()] { return Three(object->GetTransform().LocalPosition()); },
        [object = &target.GetObject()](const Numbers& to) { object->GetTransform().SetLocalPosition(to); }));
}

Tween Tween::MoveAnchored(TweenTarget target, Vec2 position, float seconds) {
    Rect* rect = &target.GetObject().GetRect();
    return Tween(Start(
        target, TweenKind::Position, seconds, Two(position), [rect] { return Two(rect->AnchoredPosition()); },
        [rect](const Numbers& to) { rect->SetAnchoredPosition(to); }));
}

Tween Tween::Rotate(TweenTarget target, Vec3 degrees, float seconds) {
    return Tween(Start(
        target, TweenKind::Rotation, seconds, Three(degrees),
        [object = &target.GetObject()] { return Three(object->GetTransform().LocalRotation()); },
        [object = &target.GetObject()](const Numbers& to) { object->GetTransform().SetLocalRotation(to); }));
}

Tween Tween::Scale(TweenTarget target, Vec3 scale, float seconds) {
    return Tween(Start(
        target, TweenKind::Scale, seconds, Three(scale),
        [object = &target.GetObject()] { return Three(object->GetTransform().LocalScale()); },
        [object = &target.GetObject()](const Numbers& to) {
            object->GetTransform().SetLocalScale(Vec3(to));
        }));
}

Tween Tween::Scale(TweenTarget target, float scale, float seconds) {
    return Scale(target, Vec3(scale), seconds);
}

Tween Tween::Resize(TweenTarget target, Vec2 size, float seconds) {
    Rect* rect = &target.GetObject().GetRect();
    return Tween(Start(
        target, TweenKind::Size, seconds, Two(size), [rect] { return Two(rect->Size()); },
        [rect](const Numbers& to) { rect->SetSize(to); }));
}

Tween Tween::Tint(Ref<Graphic> target, Color color, float seconds) {
    return Tween(Start(
        target, TweenKind::Color, seconds, color,
        [graphic = &*target] { return Numbers(graphic->GetColor()); },
        [graphic = &*target](const Numbers& to) { graphic->SetColor(to); }));
}

Tween Tween::Fade(Ref<Graphic> target, float alpha, float seconds) {
    return Tint(target, {kKeep, kKeep, kKeep, alpha}, seconds);
}

Tween Tween::Fade(Ref<Group> target, float alpha, float seconds) {
    return Tween(Start(
        target, TweenKind::Color, seconds, Pack(alpha), [group = &*target] { return Pack(group->alpha); },
        [group = &*target](const Numbers& to) { group->alpha = static_cast<float>(to.x); }));
}

Tween Tween::MaterialFloat(TweenTarget owner, std::shared_ptr<const Material> material, int property,
                           float value, float seconds) {
    if (!material) throw std::invalid_argument("there is no material to tween");
    return Tween(Start(
        owner, TweenKind::Value, seconds, Pack(value),
        [material, property] { return Pack(material->GetFloat(property)); },
        [material, property](const Numbers& to) { material->SetFloat(property, static_cast<float>(to.x)); }));
}

Tween Tween::Custom(const TweenTarget& owner, std::function<Numbers()> read, Numbers to, float seconds,
                    std::function<void(const Numbers&)> write) {
    return Tween(Start(owner, TweenKind::Value, seconds, to, std::move(read), std::move(write)));
}

Tween Tween::ShakePosition(TweenTarget target, float seconds, Shake shake) {
    return Tween(ShakeRun::Start(target, TweenKind::Position, seconds, shake));
}

Tween Tween::ShakeRotation(TweenTarget target, float seconds, Shake shake) {
    return Tween(ShakeRun::Start(target, TweenKind::Rotation, seconds, shake));
}

Tween& Tween::SetEase(Curve curve) {
    if (run_) run_->SetEase(std::move(curve));
    return *this;
}

Tween& Tween::SetDelay(float seconds) {
    if (run_) run_->Postpone(seconds);
    return *this;
}

Tween& Tween::SetOnUpdate(Delegate<> callback) {
    if (run_) run_->SetCallback(TweenRun::Moment::Update, std::make_unique<Delegate<>>(std::move(callback)));
    return *this;
}
Tween& Tween::SetOnComplete(Delegate<> callback) {
    if (run_) {
        run_->SetCallback(TweenRun::Moment::Complete, std::make_unique<Delegate<>>(std::move(callback)));
    }
    return *this;
}

bool Tween::IsRunning() const {
    return run_ && run_->IsRunning();
}
void Tween::Complete() {
    if (run_) run_->Complete(true);
}
void Tween::Kill() {
    if (run_) run_->Kill();
}

bool Tween::IsRunningOn(TweenTarget target, TweenKind kind) {
    return !Tweens::Get().Find(target, kind).empty();
}
void Tween::CompleteOn(TweenTarget target, TweenKind kind) {
    for (const auto& run : Tweens::Get().Find(target, kind)) run->Complete(true);
}
void Tween::CompleteSilentlyOn(TweenTarget target, TweenKind kind) {
    for (const auto& run : Tweens::Get().Find(target, kind)) run->Complete(false);
}
void Tween::KillOn(TweenTarget target, TweenKind kind) {
    for (const auto& run : Tweens::Get().Find(target, kind)) run->Kill();
}

Tween::operator std::shared_ptr<Wait>() const {
    return run_;
}

}  // namespace engine
