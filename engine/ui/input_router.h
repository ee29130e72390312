#pragma once

#include <vector>

#include "engine/core/call_out.h"
#include "engine/scene/object.h"
#include "engine/ui/pointer.h"

namespace engine {

// Returns everything at a point of the screen that receives pointer input, topmost first: canvases in reverse
// drawing order, then colliders.
std::vector<PointerHit> HitsAt(Vec2 position);

// Calls the enabled handlers of this object only. Returns whether there were any:
//     Send(object, &DragHandler::OnDrag, event);
template <class Handler, class... Parameters, class... Args>
bool Send(Object& object, void (Handler::*handle)(Parameters...), Args&&... args) {
    bool handled = false;
    for (const Ref<Handler>& handler : object.GetAll<Handler>()) {
        auto* component = handler ? dynamic_cast<Component*>(handler.Get()) : nullptr;
        if (!component || !component->IsActiveAndEnabled()) continue;
        handled = true;
        CallOut("pointer handler", component, [&] { (handler.Get()->*handle)(args...); });
    }
    return handled;
}

// Distributes pointer and keyboard input.
class InputRouter {
public:
    static InputRouter& Get();

    PointerEvent& Pointer() { return event_; }

    Ref<Object> Selected() const { return selected_; }
    void Select(Ref<Object> object);  // an empty reference removes the focus

    // The distance that the pointer may slip during a click, in units. Beyond it a drag begins.
    static float Slop();

    // Ignores presses on a part of the screen for a while. Call it for anything that appears or changes by
    // itself, since the player may be about to tap what was there before. Does nothing while input is
    // handled, since players expect the effects of their own taps.
    void BeginGracePeriod(const Rect& place, float seconds = kReaction);
    bool IsInGracePeriod(Vec2 position) const;
    static constexpr float kReaction = 0.4f;  // seconds that it takes to react to a change

    void Press(Vec2 position);
    void Move(Vec2 position);
    void Release(Vec2 position);
    void Wheel(Vec2 notches);
    // Call when the pointer is lost: a press ends without a click, and a drag without a drop. In OnEndDrag
    // the event's isDragging is then already false.
    void Leave();
    // Call when the meaning of a tap on this object, or on a part of it, has changed. Neither the release of
    // the current press nor the second half of a double click then clicks anything. Hiding the object has the
    // same effect.
    void ForgetPress(const Object& changed);
    // Whether the current or last press is the second half of a double click.
    bool IsDoubleClick() const { return isDoubleClick_; }
    // Whether the last click went to this object or a part of it.
    bool ClickedLast(const Object& object) const;
    void UpdateSelected();
    void Key(KeyStroke stroke);
    void Type(const std::string& text);
    void Compose(const std::string& text);

private:
    friend class Input;

    struct Click {
        Ref<Object> object;
        bool inWorld = false;  // on a collider
        Vec2 position{0, 0};
        double time = -1;
    };
    struct GracePeriod {
        Area place;
        double end;
    };

    void Track(Vec2 position);
    void Hover(Ref<Object> object);
    void FindTargets();
    void BeginDrag();

    PointerEvent event_;
    Ref<Object> hovered_;
    Ref<Object> selected_;
    Ref<Object> clickObject_;
    Click lastClick_;
    std::vector<GracePeriod> gracePeriods_;
    bool pressed_ = false;
    bool isDoubleClick_ = false;
    bool isDelivering_ = false;  // whether the player's input is being handled
};

}  // namespace engine
