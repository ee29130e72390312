#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/anim/tween.h"
#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/scene/rect.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_motion.h"
#include "engine/ui/scrolling.h"

namespace engine {

// Scrolls its content behind the viewport, which is the parent of the content. Positions range from 0 to 1,
// vertically from the bottom (0) to the top (1). They are outside this range while the content is pulled past
// an end.
class ScrollView : public Component, public DragHandler, public ScrollHandler, private Scrolling {
public:
    Event<Vec2> onValueChanged;  // the normalised position, once per frame while it changes

    Vec2 NormalizedPosition() const { return {Normalized(Axis::Horizontal), Normalized(Axis::Vertical)}; }
    float VerticalNormalizedPosition() const { return Normalized(Axis::Vertical); }
    // Stops any movement. Also works if the content gets its size later in the same frame.
    void SetNormalizedPosition(Vec2 position);
    void SetVerticalNormalizedPosition(float position) { SetNormalized(Axis::Vertical, position); }
    Tween ScrollTo(Vec2 normalizedPosition, float seconds);  // kKeep leaves an axis alone

    Vec2 Velocity() const;  // of the content, in units per second
    void SetVelocity(Vec2 velocity);
    void Stop() { SetVelocity({0, 0}); }

    // The content keeps its own anchors and pivot. With a pivot at the top, the top stays visible while it
    // grows.
    Ref<Rect> Content() const { return content_; }
    void SetContent(Ref<Rect> content);
    Rect& Viewport() const;

    bool horizontal = Value("horizontal", false);
    bool vertical = Value("vertical", true);

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override;
    // Returns false for drags along an axis that this view doesn't scroll, so that they go to an outer one.
    bool WantsDrag(const PointerEvent& event) const override;
    bool WantsScroll(const PointerEvent& event) const override;

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void CopyFrom(const Component& source) override;

private:
    friend class RecyclingList;

    // The state of one axis: the distance of the content from its start, the range, and the length of the
    // view.
    struct Span {
        float offset, low, high, view;
    };
    // A position that code has set. It is set again if the size of the content changes soon afterwards.
    struct Asked {
        float position, range;
        int frames;  // the number of frames for which it is still valid
    };

    bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
    ScrollMotion& Motion(Axis axis) { return motions_[static_cast<std::size_t>(axis)]; }
    Span Measure(Axis axis) const;
    ScrollMotion& Prepare(Axis axis);  // updates the range of the motion
    void MoveTo(Axis axis, float offset);
    void Follow(Axis axis);  // moves the content to the motion's position
    void GlideTo(Axis axis, float offset, float seconds, const Curve& ease, std::function<void()> done);

    float Normalized(Axis axis) const;
    void SetNormalized(Axis axis, float position);
    void Apply(Axis axis, float normalized);
    void KeepAsked(bool newFrame);

    void MoveOn(float seconds) override;
    void Settle() override;
    void Report();

    Ref<Rect> content_ = Bind("content");
    std::array<ScrollMotion, 2> motions_;
    std::array<float, 2> placed_{};
    std::array<std::optional<Asked>, 2> asked_;
    std::function<void()> glided_;
    std::function<void(bool newFrame)> follow_;  // set by a list on this view
    std::optional<Vec2> reported_;
};

}  // namespace engine
