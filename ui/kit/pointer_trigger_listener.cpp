#include "ui/kit/pointer_trigger_listener.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/ui/pointer_area.h"

namespace braxel {

REGISTER_COMPONENT(PointerTriggerListener);

PointerTriggerListener& PointerTriggerListener::Get(engine::Object& object) {
    if (const auto listener = object.Get<PointerTriggerListener>()) return *listener;
    engine::PointerArea::Ensure(object);
    return object.Add<PointerTriggerListener>();
}

}  // namespace braxel
