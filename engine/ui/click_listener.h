#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace engine {

// Taps on a part of something that can be held or pressed as a whole: press and release go on to what lies
// around it, such as a row with a long press.
class ClickListener : public Component, public PointerClickHandler {
public:
    // The object's own, added when missing.
    static ClickListener& Get(Object& object);

    Event<PointerEvent&> onClick;

    void OnPointerClick(PointerEvent& event) override { onClick.Raise(event); }
};

}  // namespace engine
