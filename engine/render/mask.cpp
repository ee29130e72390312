#include "engine/render/mask.h"

#include "engine/render/plane.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {

REGISTER_COMPONENT(Mask);

bool Mask::Contains(Vec2 world) const {
    const Area area = GetRect().GetArea();
    const Vec2 local = Inverse(ToPlane(GetRect().LocalToWorld())) * Vec3(world, 1);
    if (!area.Contains(local)) return false;
    return !sprite || sprite->AlphaAt((local - area.Min()) / area.Size()) >= 0.5f;
}

}  // namespace engine
