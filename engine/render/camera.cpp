#include "engine/render/camera.h"

#include <glm/matrix.hpp>

#include "engine/app/screen.h"
#include "engine/render/canvas.h"
#include "engine/render/plane.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {
namespace {

std::vector<Camera*>& Cameras() {
    static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
    return cameras;
}

}  // namespace

REGISTER_COMPONENT(Camera);

Vec2 View::ToScreen(Vec3 world) const {
    const Vec2 screen = Screen::Get().Size();
    return (Vec2(world) - center) * (screen.y / (2 * size)) + screen / 2.f;
}

Vec3 View::ToWorld(Vec2 point, float z) const {
    const Vec2 screen = Screen::Get().Size();
    return {(point - screen / 2.f) * (2 * size / screen.y) + center, z};
}

Vec2 View::ToRect(Vec2 screen, const Rect& rect) const {
    return Inverse(ToPlane(rect.LocalToWorld())) * Vec3(Vec2(ToWorld(screen)), 1);
}

Camera::Camera() {
    Cameras().push_back(this);
}
Camera::~Camera() {
    std::erase(Cameras(), this);
}

float Camera::Size() const {
    const Vec2 screen = Screen::Get().Size();
    return std::max(size_, minWidth / 2 * screen.y / screen.x);
}

void Camera::SetSize(float size) {
    size_ = size;
    Canvas::FitAll();
}

void Camera::CopyFrom(const Component& source) {
    const auto& original = static_cast<const Camera&>(source);
    size_ = original.size_;
    minWidth = original.minWidth;
    depth = original.depth;
    drawsWorld = original.drawsWorld;
    effect = original.effect;
}

View Camera::GetView() const {
    return {Vec2(GetTransform().Position()), Size()};
}

std::vector<Camera*> Camera::AllActive() {
    std::vector<Camera*> active;
    for (Camera* camera : Cameras()) {
        if (camera->IsActiveAndEnabled()) active.push_back(camera);
    }
    std::stable_sort(active.begin(), active.end(), [](auto* a, auto* b) { return a->depth < b->depth; });
    return active;
}

View ViewOf(const Object& object) {
    if (const auto canvas = Canvas::Of(object)) return canvas->GetView();
    const auto cameras = Camera::AllActive();
    const auto drawing = std::ranges::find(cameras, true, &Camera::drawsWorld);
    return drawing == cameras.end() ? View() : (*drawing)->GetView();
}

}  // namespace engine
