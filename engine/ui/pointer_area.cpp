#include "engine/ui/pointer_area.h"

#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

void PointerArea::Ensure(Object& object) {
    const auto graphics = object.GetAll<Graphic>();
    const bool takes =
        std::ranges::any_of(graphics, [](const auto& graphic) { return graphic->takesPointer; });
    if (object.HasRect() && !takes) object.Add<PointerArea>();
}

REGISTER_COMPONENT(PointerArea);

}  // namespace engine
