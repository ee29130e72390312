#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/call_out.h"
#include "engine/core/clock.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/input_router.h"
#include "engine/ui/pointer_area.h"

namespace engine {

namespace {

// Positions that differ by less than this, in units, are equal: reading back a position isn't exact.
constexpr float kSame = 0.01f;

// Returns the distance along the content, from its start to its end, for a movement on the screen.
float Along(Axis axis, Vec2 movement) {
    return axis == Axis::Horizontal ? -movement.x : movement.y;
}

}  // namespace

Rect& ScrollView::Viewport() const {
    return content_->GetObject().Parent()->GetRect();
}

ScrollView::Span ScrollView::Measure(Axis axis) const {
    const Area view = Viewport().GetArea();
    const Area content = content_->GetArea();
    const Vec3 place = content_->LocalPosition();
    const Vec3 scale = content_->LocalScale();
    const bool horizontal = axis == Axis::Horizontal;
    Span span{};
    float length;
    if (horizontal) {
        length = content.width * scale.x;
        span.view = view.width;
        span.offset = view.x - (place.x + content.x * scale.x);
    } else {
        length = content.height * scale.y;
        span.view = view.height;
        span.offset = place.y + (content.y + content.height) * scale.y - (view.y + view.height);
    }
    if (length > span.view) {
        span.high = length - span.view;
    } else {
        // The pivot of the content determines its position if it fits into the view.
        const float pivot = horizontal ? content_->Pivot().x : 1 - content_->Pivot().y;
        span.low = span.high = (length - span.view) * pivot;
    }
    return span;
}

ScrollMotion& ScrollView::Prepare(Axis axis) {
    const Span span = Measure(axis);
    ScrollMotion& motion = Motion(axis);
    motion.low = span.low;
    motion.high = span.high;
    motion.length = span.view;
    // The content is where Follow has placed it, unless something else has moved it.
    if (std::abs(span.offset - placed_[static_cast<std::size_t>(axis)]) > kSame) motion.Adopt(span.offset);
    return motion;
}

void ScrollView::MoveTo(Axis axis, float offset) {
    placed_[static_cast<std::size_t>(axis)] = offset;
    const float way = offset - Measure(axis).offset;
    if (std::abs(way) <= kSame) return;
    Vec2 position = content_->AnchoredPosition();
    if (axis == Axis::Horizontal) {
        position.x -= way;
    } else {
        position.y += way;
    }
    content_->SetAnchoredPosition(position);
}

void ScrollView::Follow(Axis axis) {
    const ScrollMotion& motion = Motion(axis);
    MoveTo(axis, motion.IsResting() ? motion.Position() : WholePixels(motion.Position()));
}

void ScrollView::GlideTo(Axis axis, float offset, float seconds, const Curve& ease,
                         std::function<void()> done) {
    asked_ = {};
    Prepare(axis).GlideTo(offset, seconds, ease);
    glided_ = std::move(done);
}

float ScrollView::Normalized(Axis axis) const {
    if (!content_) return axis == Axis::Horizontal ? 0.f : 1.f;
    const Span span = Measure(axis);
    const float range = span.high - span.low;
    const float way = span.offset - span.low;
    float position;
    if (range > kSame) {
        position = way / range;
    } else if (std::abs(way) <= kSame || span.view <= 0) {
        position = 0;
    } else {
        position = way / span.view + (way > 0 ? 1.f : 0.f);
    }
    return axis == Axis::Horizontal ? position : 1 - position;
}

void ScrollView::Apply(Axis axis, float normalized) {
    const Span span = Measure(axis);
    const float position = axis == Axis::Horizontal ? normalized : 1 - normalized;
    const float offset = span.low + position * (span.high - span.low);
    Motion(axis).JumpTo(offset);
    MoveTo(axis, offset);
}

void ScrollView::SetNormalized(Axis axis, float position) {
    if (!content_ || !std::isfinite(position)) return;
    const Span span = Measure(axis);
    Apply(axis, position);
    asked_[static_cast<std::size_t>(axis)] = Asked{position, span.high - span.low, 2};
    if (follow_) follow_(false);
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    if (horizontal) SetNormalized(Axis::Horizontal, position.x);
    if (vertical) SetNormalized(Axis::Vertical, position.y);
}

Tween ScrollView::ScrollTo(Vec2 normalizedPosition, float seconds) {
    return Tween::Value(
        this, [this] { return NormalizedPosition(); }, normalizedPosition, seconds,
        [this](Vec2 position) { SetNormalizedPosition(position); });
}

void ScrollView::KeepAsked(bool newFrame) {
    for (const Axis axis : kAxes) {
        auto& asked = asked_[static_cast<std::size_t>(axis)];
        if (!asked) continue;
        const Span span = Measure(axis);
        if (std::abs(span.high - span.low - asked->range) > kSame) {
            asked->range = span.high - span.low;
            Apply(axis, asked->position);
        }
        if (newFrame && --asked->frames == 0) asked.reset();
    }
}

Vec2 ScrollView::Velocity() const {
    return {-motions_[0].Velocity(), motions_[1].Velocity()};
}

void ScrollView::SetVelocity(Vec2 velocity) {
    for (const Axis axis : kAxes) Motion(axis).SetVelocity(Scrolls(axis) ? Along(axis, velocity) : 0);
}

void ScrollView::SetContent(Ref<Rect> content) {
    if (content == content_) return;
    content_ = content;
    Stop();
    asked_ = {};
}

bool ScrollView::WantsDrag(const PointerEvent& event) const {
    if (!content_) return false;
    if (horizontal && vertical) return true;
    const Vec2 way = glm::abs(event.position - event.pressPosition);
    return way.x > way.y ? horizontal : vertical;
}

bool ScrollView::WantsScroll(const PointerEvent& event) const {
    if (!content_) return false;
    return (horizontal && event.wheel.x != 0) || (vertical && event.wheel.y != 0);
}

void ScrollView::OnPotentialDrag(PointerEvent&) {
    // A touch that stops the list must not click the row below it.
    if (motions_[0].IsFast() || motions_[1].IsFast()) InputRouter::Get().ForgetPress(GetObject());
    Stop();
}

void ScrollView::OnBeginDrag(PointerEvent&) {
    if (!content_) return;
    asked_ = {};
    for (const Axis axis : kAxes) {
        if (Scrolls(axis)) Prepare(axis).Grab();
    }
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!content_) return;
    for (const Axis axis : kAxes) {
        if (!Scrolls(axis)) continue;
        ScrollMotion& motion = Prepare(axis);
        motion.Drag(Along(axis, event.delta));
        Follow(axis);
    }
}

void ScrollView::OnEndDrag(PointerEvent&) {
    for (ScrollMotion& motion : motions_) motion.LetGo(Clock::Get().FrameTime());
}

void ScrollView::OnScroll(PointerEvent& event) {
    asked_ = {};
    for (const Axis axis : kAxes) {
        const float notches = Along(axis, -event.wheel);
        if (Scrolls(axis) && notches != 0) Prepare(axis).Push(notches * kWheelNotch);
    }
}

void ScrollView::OnCreate() {
    PointerArea::Ensure(GetObject());
}

void ScrollView::OnShow() {
    BeginScrolling();
}

void ScrollView::OnHide() {
    EndScrolling();
    Stop();
}

void ScrollView::MoveOn(float seconds) {
    if (!content_ || !IsEnabled()) return;
    KeepAsked(true);
    for (const Axis axis : kAxes) {
        if (!Scrolls(axis)) continue;
        Prepare(axis).Step(seconds);
        Follow(axis);
    }
    Report();
    if (glided_ && !motions_[0].IsEased() && !motions_[1].IsEased()) {
        CallOut("end of a jump", this, std::exchange(glided_, nullptr));
    }
}

void ScrollView::Settle() {
    if (!content_ || (!asked_[0] && !asked_[1])) return;
    KeepAsked(false);
    Report();
}

void ScrollView::Report() {
    if (follow_) follow_(true);
    const Vec2 position = NormalizedPosition();
    const Vec2 before = std::exchange(reported_, position).value_or(position);
    const Vec2 change = glm::abs(position - before);
    if (std::max(change.x, change.y) > 1e-6f) onValueChanged.RaiseEach("scrolling", position);
}

void ScrollView::CopyFrom(const Component& source) {
    const auto& original = static_cast<const ScrollView&>(source);
    horizontal = original.horizontal;
    vertical = original.vertical;
}

REGISTER_COMPONENT(ScrollView);

}  // namespace engine
