#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace engine {

// Receives taps on a part of an object that reacts to presses as a whole. Press and release are passed on to
// the surrounding object, such as a row with a long press.
class ClickListener : public Component, public PointerClickHandler {
public:
    // Returns the object's listener, which is added if it is missing.
    static ClickListener& Get(Object& object);

    Event<PointerEvent&> onClick;

    void OnPointerClick(PointerEvent& event) override { onClick.Raise(event); }
};

}  // namespace engine
