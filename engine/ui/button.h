#pragma once

#include <optional>

#include "engine/core/event.h"
#include "engine/render/graphic.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/pointer.h"

namespace engine {

// A button. It takes presses and clicks, and lets drags through to the list it lies in. If its listeners are
// replaced during the press, the release clicks nothing.
class Button : public Component,
               public PointerDownHandler,
               public PointerUpHandler,
               public PointerClickHandler {
public:
    // What code listens to; onClick.Clear() leaves the call that the template wires.
    Event<> onClick;

    // Runs the listeners, whether or not the button is visible or interactable.
    void Press();

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether a tap has any effect. If not, the button is a mere picture and shows no press.
    bool Answers() const { return click_.IsSet() || onClick.HasListeners(); }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnCreate() override;
    void OnHide() override;
    void CopyFrom(const Component& source) override;

protected:
    // Returns true to end a tap before any listener is called.
    virtual bool SwallowsClick() { return false; }
    virtual void ShowState();

private:
    Ref<Graphic> picture_ = BindOptional("picture");  // the button's own picture if there is no such part
    Color pressedColor_ = Value("pressedColor", Color(0.8f, 0.8f, 0.8f, 1));
    Color disabledColor_ = Value("disabledColor", Color(0.6f, 0.6f, 0.6f, 0.6f));
    WiredCall click_ = Value("click", WiredCall());
    bool interactable_ = Value("interactable", true);
    bool pressed_ = false;
    int meaning_ = 0;       // which listeners it was pressed for
    Color plain_ = kWhite;  // the picture's colour without the tint
    std::optional<Color> tinted_;
};

}  // namespace engine
