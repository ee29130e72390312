#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/ui/input.h"

namespace engine {

class Object;

// An object below a point of the screen.
struct PointerHit {
    Ref<Object> object;
    Vec3 worldPoint{0, 0, 0};
};

// The state of the pointer. There is a single event object per pointer: a handler may keep its address to
// read the current position later. All positions refer to the virtual screen.
struct PointerEvent {
    Vec2 position{0, 0};
    Vec2 delta{0, 0};  // since the last movement
    Vec2 pressPosition{0, 0};
    Vec2 wheel{0, 0};         // notches, for OnScroll only
    PointerHit hit;           // the topmost object below the pointer
    Ref<Object> pressObject;  // the object that received OnPointerDown
    Ref<Object> dragObject;
    bool isDragging = false;
};

// Components implement some of these to receive pointer input. Each kind of event goes to the nearest object
// that handles it, upwards from the one below the pointer. All enabled handlers of that object are called.

class PointerDownHandler {
public:
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

// Sent to the object that received the press, wherever the pointer is.
class PointerUpHandler {
public:
    virtual ~PointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

// Sent after OnPointerUp and before OnEndDrag. An object that also handles drags is clicked even after a
// drag, if it ends there.
class PointerClickHandler {
public:
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

// A drag begins once the pointer has left the tolerance of a click (InputRouter). The first OnDrag follows
// OnBeginDrag at once.
class DragHandler {
public:
    virtual ~DragHandler() = default;
    // Called when the pointer goes down where a drag could begin. All handlers there are called, the nearest
    // first.
    virtual void OnPotentialDrag(PointerEvent&) {}
    // Returning false passes the whole drag on to the next handler further up.
    virtual bool WantsDrag(const PointerEvent&) const { return true; }
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent&) {}
};

class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(PointerEvent&) {}
    virtual void OnPointerExit(PointerEvent&) {}
};

class ScrollHandler {
public:
    virtual ~ScrollHandler() = default;
    virtual bool WantsScroll(const PointerEvent&) const { return true; }
    virtual void OnScroll(PointerEvent& event) = 0;
};

// The focus: a press selects an object, and a press elsewhere deselects it.
class SelectHandler {
public:
    virtual ~SelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnUpdateSelected() {}  // each frame while selected
};

// Receives keyboard input while the object is selected.
class KeyboardHandler {
public:
    virtual ~KeyboardHandler() = default;
    virtual void OnKey(KeyStroke stroke) = 0;
    virtual void OnType(const std::string& text) = 0;
    virtual void OnCompose(const std::string& text) = 0;
};

}  // namespace engine
