#pragma once

#include "engine/render/material.h"
#include "engine/scene/component.h"

namespace engine {

class Object;
class Rect;

// The part of the world that fills the virtual screen.
struct View {
    Vec2 center{0, 0};
    float size = 5;  // half the visible height

    // Convert between the world and the virtual screen. A world point gets the given z.
    Vec2 ToScreen(Vec3 world) const;
    Vec3 ToWorld(Vec2 screen, float z = 0) const;
    // Converts a point of the screen to the rectangle's own coordinates, whose origin is its pivot.
    Vec2 ToRect(Vec2 screen, const Rect& rect) const;

    bool operator==(const View&) const = default;
};

// Draws a part of the world. Several cameras draw one after the other, by depth.
class Camera : public Component {
public:
    Camera();
    ~Camera() override;

    // Half the visible height. It is always large enough to show `minWidth` across, so that the cameras of
    // board and interface match on every screen.
    float Size() const;
    void SetSize(float size);
    float minWidth = Value("minWidth", 5.f);

    View GetView() const;
    Vec2 WorldToScreen(Vec3 world) const { return GetView().ToScreen(world); }
    Vec3 ScreenToWorld(Vec2 screen, float z = 0) const { return GetView().ToWorld(screen, z); }

    float depth = Value("depth", 0.f);
    // Objects that aren't on a canvas are drawn by the first camera with this flag.
    bool drawsWorld = Value("drawsWorld", true);
    // Applied to this camera's finished picture; none by default.
    std::shared_ptr<const Material> effect = Value("effect", std::shared_ptr<const Material>());

    void CopyFrom(const Component& source) override;

    // Returns the active cameras, by depth.
    static std::vector<Camera*> AllActive();

private:
    float size_ = Value("size", 5.f);
};

// Returns the view in which an object appears: that of its canvas, or of the camera that draws the world.
View ViewOf(const Object& object);

}  // namespace engine
