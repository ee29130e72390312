#pragma once

#include <concepts>
#include <functional>
#include <limits>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/anim/curve.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"

namespace engine {

class Component;
class Graphic;
class Group;
class Material;
class Object;
class Transform;
class TweenRun;
class Wait;

// The owner of a tween, which ends with it: an object, its transform or one of its components, by reference
// or pointer. Empty references throw.
class TweenTarget {
public:
    TweenTarget(Object& object);
    TweenTarget(Transform& transform);
    TweenTarget(Component& component);
    TweenTarget(Tracked& other);
    template <std::derived_from<Tracked> T>
    TweenTarget(const Ref<T>& target) : TweenTarget(*target) {}
    template <std::derived_from<Tracked> T>
    TweenTarget(T* target) : TweenTarget(*Ref<T>(target)) {}

    Object& GetObject() const;  // throws if there is none

private:
    friend class Tween;
    friend class TweenRun;

    Life part_;     // ends the tween
    Life control_;  // the whole object, to find its tweens
    Object* object_ = nullptr;
};

// A coordinate, or a component of a colour, that a tween doesn't change.
inline constexpr float kKeep = std::numeric_limits<float>::quiet_NaN();

enum class TweenKind { Any, Position, Rotation, Scale, Size, Color, Value };

struct Shake {
    Vec3 strength{1, 1, 1};  // canvas units on a canvas, world units elsewhere; degrees for rotations
    int vibrato = 10;        // swings per second
    float randomness = 90;   // how far the direction changes between swings, in degrees
    bool fadeOut = true;
};

// Animates a value to its end value in some seconds of frame time, beginning with the next frame:
//
//     Tween::MoveAnchored(m_Back, {0, restY}, 0.2f).SetEase(Ease::OutBounce).OnComplete(this, &Panel::Close);
//     Tween::MoveAnchored(m_Back, {kKeep, restY}, 0.2f);    leaves x alone
//     co_await Tween::Fade(m_GreyBack, 0, 0.2f);
//
// It starts automatically, and the returned handle is only needed to control it. It continues while its
// target is hidden. If the target is destroyed, it ends without completion. If several tweens change the same
// value, the one that started last wins.
class Tween {
public:
    Tween() = default;  // an empty handle, which counts as over

    static Tween Move(TweenTarget target, Vec3 worldPosition, float seconds);
    static Tween MoveLocal(TweenTarget target, Vec3 position, float seconds);
    static Tween MoveAnchored(TweenTarget target, Vec2 position, float seconds);
    static Tween Rotate(TweenTarget target, Vec3 degrees, float seconds);  // about x, y and z, local
    static Tween Scale(TweenTarget target, Vec3 scale, float seconds);
    static Tween Scale(TweenTarget target, float scale, float seconds);
    static Tween Resize(TweenTarget target, Vec2 size, float seconds);  // the resulting size
    static Tween Tint(Ref<Graphic> target, Color color, float seconds);
    static Tween Fade(Ref<Graphic> target, float alpha, float seconds);
    static Tween Fade(Ref<Group> target, float alpha, float seconds);
    // Animates a number of a material, which the tween keeps alive.
    static Tween MaterialFloat(TweenTarget owner, std::shared_ptr<const Material> material, int property,
                               float value, float seconds);
    // Animates any number or vector: Tween::Value(this, 0, coins, 0.8f, [this](int shown) { … });
    template <class T, std::invocable<T> Write>
    static Tween Value(TweenTarget owner, T from, std::type_identity_t<T> to, float seconds, Write write);
    // The same, but starts from the value that `read` returns when the tween begins.
    template <std::invocable Read, class Write>
    static Tween Value(TweenTarget owner, Read read, std::invoke_result_t<Read&> to, float seconds,
                       Write write);

    // Both end exactly at the initial value. A second shake ends the first one.
    static Tween ShakePosition(TweenTarget target, float seconds, Shake shake);
    static Tween ShakeRotation(TweenTarget target, float seconds, Shake shake);

    Tween& SetEase(Curve curve);  // the default is OutQuad
    // The initial value is read after the delay.
    Tween& SetDelay(float seconds);

    // Takes (this, &Panel::Method) or (this, callback), which aren't called after their owner is gone, or a
    // callback without captures. A new callback replaces the previous one.
    template <class... Callback>
    Tween& OnUpdate(Callback&&... callback);
    template <class... Callback>
    Tween& OnComplete(Callback&&... callback);

    bool IsRunning() const;  // also while it is delayed
    // Jumps to the end and runs the completion inside the call.
    void Complete();
    void Kill();  // stops at the current value, without completion

    // These include all tweens of an object, also those that were started with one of its components.
    static bool IsRunningOn(TweenTarget target, TweenKind kind = TweenKind::Any);
    static void CompleteOn(TweenTarget target, TweenKind kind = TweenKind::Any);
    static void CompleteSilentlyOn(TweenTarget target, TweenKind kind = TweenKind::Any);
    static void KillOn(TweenTarget target, TweenKind kind = TweenKind::Any);

    // The wait is over when the tween has ended or was stopped.
    operator std::shared_ptr<Wait>() const;

protected:
    friend class Sequence;

    // Four numbers, in double precision for large counts.
    using Numbers = glm::dvec4;

    explicit Tween(std::shared_ptr<TweenRun> run) : run_(std::move(run)) {}

    template <class T>
    static Numbers Pack(const T& value);
    template <class T>
    static T Unpack(const Numbers& numbers);
    static Tween Custom(const TweenTarget& owner, std::function<Numbers()> read, Numbers to, float seconds,
                        std::function<void(const Numbers&)> write);
    Tween& SetOnUpdate(Delegate<> callback);
    Tween& SetOnComplete(Delegate<> callback);

    std::shared_ptr<TweenRun> run_;
};

// Runs tweens and callbacks one after the other, or in parallel. It starts automatically like a tween, and an
// empty one is complete immediately. Without an owner it ends when the targets of all its tweens are gone.
//
//     Sequence(this).Append(Tween::Scale(icon, 1.2f, 0.1f)).Pause(1).Call(this, &Card::Fold);
class Sequence : public Tween {
public:
    Sequence();
    explicit Sequence(TweenTarget owner);

    Sequence& Append(Tween tween);  // after all previous parts
    Sequence& Join(Tween tween);    // together with the one appended last
    Sequence& Insert(float at, Tween tween);
    Sequence& Pause(float seconds);  // before the next part
    // Appends a callback.
    template <class... Callback>
    Sequence& Call(Callback&&... callback) {
        return AddCall(Delegate<>(std::forward<Callback>(callback)...));
    }
    float Length() const;

private:
    Sequence& AddCall(Delegate<> callback);
};

template <class T>
Tween::Numbers Tween::Pack(const T& value) {
    if constexpr (std::is_arithmetic_v<T>) {
        return {static_cast<double>(value), 0, 0, 0};
    } else {
        Numbers numbers(0);
        for (int i = 0; i < T::length(); ++i) numbers[i] = value[i];
        return numbers;
    }
}

template <class T>
T Tween::Unpack(const Numbers& numbers) {
    if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(numbers[0] < 0 ? numbers[0] - 0.5 : numbers[0] + 0.5);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return static_cast<T>(numbers[0]);
    } else {
        T value{};
        for (int i = 0; i < T::length(); ++i) value[i] = static_cast<typename T::value_type>(numbers[i]);
        return value;
    }
}

template <class T, std::invocable<T> Write>
Tween Tween::Value(TweenTarget owner, T from, std::type_identity_t<T> to, float seconds, Write write) {
    return Value(
        owner, [from] { return from; }, to, seconds, std::move(write));
}

template <std::invocable Read, class Write>
Tween Tween::Value(TweenTarget owner, Read read, std::invoke_result_t<Read&> to, float seconds, Write write) {
    using T = std::decay_t<std::invoke_result_t<Read&>>;
    return Custom(
        owner, [read = std::move(read)]() mutable { return Pack<T>(read()); }, Pack<T>(to), seconds,
        [write = std::move(write)](const Numbers& numbers) mutable { write(Unpack<T>(numbers)); });
}

template <class... Callback>
Tween& Tween::OnUpdate(Callback&&... callback) {
    return SetOnUpdate(Delegate<>(std::forward<Callback>(callback)...));
}
template <class... Callback>
Tween& Tween::OnComplete(Callback&&... callback) {
    return SetOnComplete(Delegate<>(std::forward<Callback>(callback)...));
}

}  // namespace engine
