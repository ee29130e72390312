#include "engine/ui/click_listener.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/pointer_area.h"

namespace engine {

REGISTER_COMPONENT(ClickListener);

ClickListener& ClickListener::Get(Object& object) {
    if (const auto listener = object.Get<ClickListener>()) return *listener;
    PointerArea::Ensure(object);
    return object.Add<ClickListener>();
}

}  // namespace engine
