#include "engine/ui/pointer_area.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

void PointerArea::Ensure(Object& object) {
    if (object.HasRect() && !object.Get<Graphic>()) object.Add<PointerArea>();
}

REGISTER_COMPONENT(PointerArea);

}  // namespace engine
