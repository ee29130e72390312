#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_motion.h"
#include "engine/ui/scrolling.h"

namespace engine {

enum class MovedBy { Player, Code };

// A scroll position among `count` items, from 0 to count - 1, changed by drags, the wheel and code. Views
// place their cells according to it.
class Scroller : public Component, public DragHandler, public ScrollHandler, private Scrolling {
public:
    Event<float, MovedBy> onPositionChanged;
    // With snapping, raised once when the target item of a snap, ScrollTo or JumpTo is known. Without
    // snapping, raised whenever another item is the nearest.
    Event<int> onSelectionChanged;
    Event<> onDragStart;
    Event<float> onDragContent;  // the position
    Event<> onDragEnd;
    Event<> onMoveComplete;
    // Raised by drags of more than 300 units across a vertical list. A drag to the right raises onMoveLeft,
    // and one to the left onMoveRight.
    Event<> onMoveLeft;
    Event<> onMoveRight;

    float Position() const;
    void SetPosition(float position);
    float NormalizedPosition() const;  // 0 at the start, 1 at the end
    int TotalCount() const { return count_; }
    void SetTotalCount(int count);

    // In items per second. Exactly 0 at rest, and in the last onPositionChanged of a movement.
    float Velocity() const;
    void SetVelocity(float velocity);  // 0 stops the list

    // `done` is also called if nothing had to move or the player took over. A newer ScrollTo replaces it.
    void ScrollTo(float position, float seconds, const Curve& ease = {}, std::function<void()> done = {});
    void JumpTo(int index);

    bool snaps = Value("snaps", false);
    bool vertical = Value("vertical", true);

    // The distance that the pointer moves per item, in units. Views set it during their layout.
    float ItemLength() const { return itemLength_; }
    void SetItemLength(float length);
    // For lists that can grow: keeps the visible items in place. A length of 0 disables scrolling.
    void SetItems(int count, float itemLength);

    void OnPotentialDrag(PointerEvent& event) override;
    bool WantsDrag(const PointerEvent& event) const override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    bool WantsScroll(const PointerEvent& event) const override;
    void OnScroll(PointerEvent& event) override;
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void CopyFrom(const Component& source) override;

private:
    void MoveOn(float seconds) override;
    void SetEnds();
    void Begin(MovedBy by);
    void Snap();
    void Report(bool always);
    void Finish();
    float Clamped(float position) const;

    ScrollMotion motion_;
    int count_ = 0;
    float itemLength_ = 100;
    float reported_ = 0;
    float notches_ = 0;  // wheel notches that don't add up to an item yet
    int selected_ = 0;   // for a list that doesn't snap
    MovedBy movedBy_ = MovedBy::Code;
    bool moving_ = false;
    bool caught_ = false;  // a touch has stopped the list, and may end without a drag
    std::function<void()> done_;
};

}  // namespace engine
