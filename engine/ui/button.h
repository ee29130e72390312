#pragma once

#include <optional>

#include "engine/core/event.h"
#include "engine/render/graphic.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/pointer.h"

namespace engine {

// A button. It handles presses and clicks, and passes drags on to the list that contains it. If its listeners
// are replaced during a press, the release clicks nothing.
class Button : public Component,
               public PointerDownHandler,
               public PointerUpHandler,
               public PointerClickHandler {
public:
    // Listeners that code adds. onClick.Clear() keeps the call that the template wires.
    Event<> onClick;

    // Calls the listeners, even if the button is hidden or not interactable.
    void Press();

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Whether a tap has any effect. If not, the button is only a picture and doesn't react to presses.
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
    int meaning_ = 0;       // identifies the listeners at the time of the press
    Color plain_ = kWhite;  // the picture's colour without the tint
    std::optional<Color> tinted_;
};

}  // namespace engine
