#pragma once

#include <array>
#include <limits>
#include <memory>
#include <vector>

#include "engine/anim/tween.h"
#include "engine/scene/routine.h"

namespace engine {

// The implementation of a Tween: an animation of limited length that shows a value for each time.
class TweenRun : public Wait, public std::enable_shared_from_this<TweenRun> {
public:
    using Numbers = glm::dvec4;

    TweenRun(TweenKind kind, float seconds) : kind_(kind), length_(seconds) {}
    void SetTarget(const TweenTarget& target);

    bool IsRunning() const { return !over_ && !IsOrphaned(); }
    bool IsOver() override { return !IsRunning(); }

    // Advances to a time since its start, including the delay, and runs all callbacks that are due until
    // then.
    void GoTo(double time, bool withCalls = true);
    void Complete(bool withCalls) { GoTo(std::numeric_limits<double>::infinity(), withCalls); }
    void Kill();

    // Reads the initial value immediately. If the length is 0, also shows the end value.
    void BeginNow();
    // Starts again later: after a delay, or inside a sequence.
    void Postpone(float delay);
    void Postpone() { Postpone(delay_); }
    virtual void SetEase(Curve) {}
    enum class Moment { Update, Complete };
    void SetCallback(Moment moment, std::unique_ptr<Delegate<>> callback);

    // Adds this tween, or those that it contains, if they affect that object and have that kind.
    virtual void Find(const TweenTarget& target, TweenKind kind,
                      std::vector<std::shared_ptr<TweenRun>>& found);

    double End() const { return delay_ + Length(); }
    virtual double Length() const { return length_; }
    bool HasTarget() const { return hasTarget_; }
    virtual bool IsOrphaned() const { return hasTarget_ && part_.IsOver(); }

protected:
    friend class Tweens;

    virtual void Begin() {}  // reads the initial value
    virtual void Show(double time, bool withCalls) = 0;
    virtual void GoBack() {}  // returns to the initial value
    virtual void OnKilled() {}

    bool begun_ = false;

private:
    void Report(Moment moment, const char* name);

    TweenKind kind_;
    float length_;
    float delay_ = 0;
    Life part_, control_;
    bool hasTarget_ = false;
    bool started_ = false;
    bool over_ = false;
    std::array<std::unique_ptr<Delegate<>>, 2> callbacks_;

    // Used by the list of all tweens.
    double elapsed_ = 0;
    std::int64_t bornIn_ = 0;
};

}  // namespace engine
