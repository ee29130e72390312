#pragma once

#include <optional>
#include <vector>

#include "engine/core/math.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace engine {

struct Ray {
    Vec3 origin{0, 0, 0};
    Vec3 direction{0, 0, 1};
};

// A box that makes an object of the world receive pointer input. While disabled it lets everything through,
// even during a drag.
class BoxCollider : public Component {
public:
    Vec3 center = Value("center", Vec3(0, 0, 0));  // in the object's own coordinates
    Vec3 size = Value("size", Vec3(1, 1, 0));

    // Returns the distance along the ray, even if the collider is disabled.
    std::optional<float> Hit(const Ray& ray) const;

    void OnShow() override;
    void OnHide() override;
    void CopyFrom(const Component& source) override;
};

// Returns the enabled colliders at a point of the screen. Nearer ones come first, then those drawn on top.
std::vector<PointerHit> CollidersAt(Vec2 position);

}  // namespace engine
