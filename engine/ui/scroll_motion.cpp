#include "engine/ui/scroll_motion.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The strength of the springs at the ends, per second. An overscrolled list returns within half a second.
constexpr float kSpring = 11;
// How quickly the movement after a wheel notch slows down, per second.
constexpr float kWheelDecay = 11;
// The visible share of a small overscroll.
constexpr float kGive = 0.55f;
// The period in seconds over which the finger's speed is averaged.
constexpr float kMemory = 0.035f;

constexpr float kFast = 300;    // units per second, at which a row passes in less than a second
constexpr float kSlow = 12;     // units per second below which a glide ends
constexpr float kClose = 0.5f;  // units from the target at which a spring ends
constexpr float kMinVelocity = 1e-3f;

}  // namespace

float ScrollMotion::Velocity() const {
    if (phase_ == Phase::Rest && position_ != Clamped(position_)) {
        return std::copysign(kMinVelocity, Clamped(position_) - position_);
    }
    const bool moves = phase_ == Phase::Gliding || phase_ == Phase::Settling || phase_ == Phase::Eased;
    if (!moves || std::abs(velocity_) >= kMinVelocity) return velocity_;
    return std::copysign(kMinVelocity, target_ - position_);
}

bool ScrollMotion::IsFast() const {
    const bool isWheel = phase_ == Phase::Gliding && slowing_ == kWheelDecay;
    return phase_ != Phase::Held && !isWheel && std::abs(velocity_) > kFast;
}

void ScrollMotion::Stop() {
    phase_ = Phase::Rest;
    velocity_ = 0;
    dragged_ = 0;
}

void ScrollMotion::JumpTo(float position) {
    Stop();
    position_ = position;
}

void ScrollMotion::Adopt(float position) {
    if (position == position_) return;
    const float moved = position - position_;
    position_ = position;
    from_ += moved;
    if (phase_ == Phase::Held) pulled_ = Pulled(position);
}

void ScrollMotion::Scale(float factor) {
    for (float* value : {&position_, &velocity_, &pulled_, &dragged_, &from_, &target_}) *value *= factor;
}

void ScrollMotion::SetVelocity(float velocity) {
    Stop();
    if (velocity == 0) return;
    velocity_ = velocity;
    slowing_ = decay;
    phase_ = Phase::Gliding;
}

void ScrollMotion::Grab() {
    Stop();
    phase_ = Phase::Held;
    known_ = 0;
    pulled_ = Pulled(position_);
}

void ScrollMotion::Drag(float distance) {
    if (phase_ != Phase::Held) Grab();
    const float before = position_;
    pulled_ += distance;
    position_ = Resisted(pulled_);
    dragged_ += position_ - before;
}

void ScrollMotion::LetGo(float frameTime) {
    if (phase_ != Phase::Held) return;
    if (dragged_ != 0) Measure(frameTime);
    SetVelocity(std::abs(velocity_) > kSlow ? velocity_ : 0);
}

void ScrollMotion::Push(float distance) {
    if (phase_ == Phase::Held) return;
    const bool goesOn = phase_ == Phase::Gliding && slowing_ == kWheelDecay && velocity_ * distance > 0;
    // Adds the remaining distance of the current glide, so that quick notches add up.
    const float rest = goesOn ? velocity_ / slowing_ : 0;
    const float over = position_ - Clamped(position_);
    if (over * distance > 0) distance /= 1 + 8 * std::abs(over) / length;
    SetVelocity((rest + distance) * kWheelDecay);
    slowing_ = kWheelDecay;
}

void ScrollMotion::GlideTo(float target, float seconds, const Curve& ease) {
    if (seconds <= 0 || target == position_) {
        JumpTo(target);
        return;
    }
    Stop();
    phase_ = Phase::Eased;
    from_ = position_;
    target_ = target;
    elapsed_ = 0;
    seconds_ = seconds;
    ease_ = ease;
}

void ScrollMotion::SettleAt(float target) {
    const float velocity = velocity_;
    JumpTo(position_);
    if (std::abs(target - position_) < kClose && std::abs(velocity) < kSlow) {
        position_ = target;
        return;
    }
    target_ = target;
    velocity_ = velocity;
    phase_ = Phase::Settling;
}

float ScrollMotion::Projected() const {
    if (phase_ == Phase::Eased || phase_ == Phase::Settling) return target_;
    return Clamped(position_ + velocity_ / decay);
}

void ScrollMotion::Step(float frameTime) {
    if (frameTime <= 0) return;
    switch (phase_) {
        case Phase::Rest:
            if (position_ == Clamped(position_)) break;
            slowing_ = decay;  // the end has moved: the content glides back
            StepGlide(frameTime);
            break;
        case Phase::Held:
            Measure(frameTime);
            break;
        case Phase::Gliding:
            StepGlide(frameTime);
            break;
        case Phase::Settling:
            // With twice the decay of a glide, the spring starts with the same deceleration.
            if (Spring(target_, 2 * decay, frameTime)) JumpTo(target_);
            break;
        case Phase::Eased: {
            elapsed_ += frameTime;
            if (elapsed_ >= seconds_) {
                JumpTo(target_);
                break;
            }
            const float before = position_;
            position_ = from_ + (target_ - from_) * ease_(elapsed_ / seconds_);
            velocity_ = (position_ - before) / frameTime;
            break;
        }
    }
}

float ScrollMotion::Clamped(float position) const {
    return std::clamp(position, low, std::max(low, high));
}

// Rubber-band resistance: the further the list is pulled past an end, the less it moves. It never moves by
// more than the view's length.
float ScrollMotion::Resisted(float pulled) const {
    const float end = Clamped(pulled);
    const float over = pulled - end;
    if (over == 0 || length <= 0) return end;
    return end + std::copysign((1 - 1 / (std::abs(over) * kGive / length + 1)) * length, over);
}

float ScrollMotion::Pulled(float position) const {
    const float end = Clamped(position);
    const float over = std::min(std::abs(position - end), length * 0.95f);
    if (over == 0) return position;
    return end + std::copysign((1 / (1 - over / length) - 1) * length / kGive, position - end);
}

void ScrollMotion::Measure(float frameTime) {
    if (frameTime <= 0) return;
    const float weight = 1 - std::exp(-frameTime / kMemory);
    known_ += (1 - known_) * weight;
    velocity_ += (dragged_ / frameTime - velocity_) * weight / known_;
    dragged_ = 0;
}

void ScrollMotion::StepGlide(float frameTime) {
    const float end = Clamped(position_);
    const float over = position_ - end;
    // Past an end the spring takes over, unless the movement returns quickly enough by itself.
    const bool returns = velocity_ * over < 0 && std::abs(velocity_) > kSpring * std::abs(over);
    if (over != 0 && !returns) {
        phase_ = Phase::Gliding;
        target_ = end;
        if (Spring(end, kSpring, frameTime)) JumpTo(end);
        return;
    }
    const float fading = std::exp(-slowing_ * frameTime);
    position_ += velocity_ / slowing_ * (1 - fading);
    velocity_ *= fading;
    if (position_ == Clamped(position_) && std::abs(velocity_) < kSlow) Stop();
}

// A critically damped spring: the fastest way to the target without oscillation.
bool ScrollMotion::Spring(float target, float stiffness, float frameTime) {
    const float distance = position_ - target;
    const float pull = velocity_ + stiffness * distance;
    const float fading = std::exp(-stiffness * frameTime);
    position_ = target + (distance + pull * frameTime) * fading;
    velocity_ = (velocity_ - stiffness * pull * frameTime) * fading;
    return std::abs(position_ - target) < kClose && std::abs(velocity_) < 2 * kSlow;
}

}  // namespace engine
