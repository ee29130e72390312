#include "engine/ui/collider.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/render/camera.h"
#include "engine/render/graphic.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

namespace {

std::vector<BoxCollider*>& Active() {
    static auto& active = *new std::vector<BoxCollider*>;
    return active;
}

}  // namespace

void BoxCollider::OnShow() {
    Active().push_back(this);
}

void BoxCollider::OnHide() {
    std::erase(Active(), this);
}

std::optional<float> BoxCollider::Hit(const Ray& ray) const {
    const Mat4 toWorld = GetTransform().LocalToWorld();
    if (glm::determinant(toWorld) == 0) return {};  // scaled to nothing
    const Mat4 toLocal = glm::inverse(toWorld);
    const Vec3 origin = Vec3(toLocal * Vec4(ray.origin, 1)) - center;
    const Vec3 direction = toLocal * Vec4(ray.direction, 0);
    float enters = 0, leaves = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        const float half = std::abs(size[axis]) / 2;
        if (std::abs(direction[axis]) < 1e-9f) {
            if (std::abs(origin[axis]) > half) return {};
            continue;
        }
        const float one = (-half - origin[axis]) / direction[axis];
        const float other = (half - origin[axis]) / direction[axis];
        enters = std::max(enters, std::min(one, other));
        leaves = std::min(leaves, std::max(one, other));
    }
    if (enters > leaves) return {};
    return enters;
}

std::vector<PointerHit> CollidersAt(Vec2 position) {
    if (Active().empty()) return {};
    constexpr float kBefore = -1000;  // nothing in the world is nearer to a camera
    struct Found {
        PointerHit hit;
        float distance;
        Sorting sorting;
    };
    std::vector<Found> found;
    for (BoxCollider* collider : Active()) {
        if (!collider->IsEnabled()) continue;
        const Ray ray{ViewOf(collider->GetObject()).ToWorld(position, kBefore), {0, 0, 1}};
        const auto distance = collider->Hit(ray);
        if (!distance) continue;
        const auto graphic = collider->GetObject().GetInChildren<Graphic>();
        found.push_back({{&collider->GetObject(), ray.origin + ray.direction * *distance},
                         *distance,
                         graphic ? graphic->GetSorting() : Sorting()});
    }
    std::ranges::stable_sort(found, [](const Found& a, const Found& b) {
        // Far from the origin, distances aren't precise enough to order colliders in one plane.
        if (std::abs(a.distance - b.distance) > 1e-3f) return a.distance < b.distance;
        return a.sorting > b.sorting;
    });
    std::vector<PointerHit> hits;
    for (const Found& one : found) hits.push_back(one.hit);
    return hits;
}

void BoxCollider::CopyFrom(const Component& source) {
    const auto& original = static_cast<const BoxCollider&>(source);
    center = original.center;
    size = original.size;
}

REGISTER_COMPONENT(BoxCollider);

}  // namespace engine
