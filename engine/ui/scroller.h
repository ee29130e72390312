#pragma once

#include <functional>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_motion.h"
#include "engine/ui/scrolling.h"

namespace engine {

enum class MovedBy { Player, Code };

// A position among `count` items, moved by drags, the wheel and code; views lay out cells by it. Positions
// are in items, 0 to count - 1.
class Scroller : public Component,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public DragHandler,
                 public ScrollHandler,
                 private Scrolling {
public:
    Event<float, MovedBy> onPositionChanged;
    // The item that a snap, ScrollTo or JumpTo leads to, once, when that is decided. Without snapping: each
    // time another item is the nearest.
    Event<int> onSelectionChanged;
    Event<> onDragStart;
    Event<float> onDragContent;
    Event<> onDragEnd;
    Event<> onMoveComplete;
    // Drags across the list of more than 300 units: to the right and to the left.
    Event<> onMoveLeft;
    Event<> onMoveRight;

    float Position() const;
    void SetPosition(float position);
    float NormalizedPosition() const;
    int TotalCount() const { return count_; }
    void SetTotalCount(int count);

    // Items per second, exactly 0 at rest and in the last onPositionChanged of a movement.
    float Velocity() const;
    void SetVelocity(float velocity);  // 0 stops the list

    void ScrollTo(float position, float seconds, std::function<float(float)> ease = {},
                  std::function<void()> done = {});
    void JumpTo(int index);

    bool draggable = Value("draggable", true);
    bool snaps = Value("snaps", false);
    bool vertical = Value("vertical", true);

    // How far the pointer moves per item, in units. Views set it when they lay out.
    float ItemLength() const { return itemLength_; }
    void SetItemLength(float length);
    // For lists that can grow: they keep what is in view, and 0 holds them still.
    void SetItems(int count, float itemLength);

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    bool WantsScroll(const PointerEvent& event) const override;
    void OnShow() override;
    void OnHide() override;

private:
    void MoveOn(float seconds) override;
    void Bound();
    void Snap();
    void Report();
    void Select(int index);

    ScrollMotion motion_;
    int count_ = 0;
    float itemLength_ = Value("itemLength", 100.f);
    float reported_ = 0;
    int selected_ = 0;
    MovedBy movedBy_ = MovedBy::Code;
    std::function<void()> done_;
};

}  // namespace engine
