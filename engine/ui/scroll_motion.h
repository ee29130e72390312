#pragma once

#include "engine/anim/curve.h"

namespace engine {

// Kinetic scrolling along one axis, in units. The position follows the finger, glides on after the release,
// and springs back from beyond its ends. Each step is an exact solution, so the motion doesn't depend on the
// frame rate.
class ScrollMotion {
public:
    float Position() const { return position_; }
    float Velocity() const;  // exactly 0 at rest, and never 0 while it moves by itself
    bool IsHeld() const { return phase_ == Phase::Held; }
    bool IsResting() const { return phase_ == Phase::Rest; }
    bool IsEased() const { return phase_ == Phase::Eased; }
    // Whether it moves so fast that a touch is meant to stop it. Scrolling by the wheel doesn't count.
    bool IsFast() const;

    void Stop();
    void JumpTo(float position);
    // Call when something else has moved the content: the current motion continues from there.
    void Adopt(float position);
    void Scale(float factor);  // call when the units have changed
    void SetVelocity(float velocity);

    void Grab();
    void Drag(float distance);
    void LetGo(float frameTime);
    void Push(float distance);  // by the wheel: moves smoothly by this distance
    void GlideTo(float target, float seconds, const Curve& ease);
    void SettleAt(float target);  // continues from the current speed
    float Projected() const;      // the position at which it will come to rest

    void Step(float frameTime);

    float low = 0, high = 0;  // the ends
    float length = 1000;      // of the view, which limits how far the list can be pulled past an end
    float decay = 2;          // how quickly a glide slows down, per second

private:
    enum class Phase { Rest, Held, Gliding, Settling, Eased };

    float Clamped(float position) const;
    float Resisted(float pulled) const;
    float Pulled(float position) const;
    void Measure(float frameTime);
    void StepGlide(float frameTime);
    bool Spring(float target, float stiffness, float frameTime);  // returns whether it has reached the target

    Phase phase_ = Phase::Rest;
    float position_ = 0;
    float velocity_ = 0;
    float pulled_ = 0;   // the finger's position, without the resistance past the ends
    float dragged_ = 0;  // the distance since the last frame
    float known_ = 0;    // the weight of the samples in the finger's average speed, up to 1
    float slowing_ = 0;  // the decay of the current glide
    float from_ = 0, target_ = 0, elapsed_ = 0, seconds_ = 0;
    Curve ease_;
};

}  // namespace engine
