#pragma once

#include <optional>
#include <string>

#include "engine/render/material.h"
#include "engine/scene/component.h"

namespace engine {

class Rect;

// An orthographic view of the world onto the whole virtual screen. Cameras draw one after the other by depth.
class Camera : public Component {
public:
    Camera();
    ~Camera() override;

    // Half the height of the world that is seen. It never falls below what shows `minWidth` across, so that
    // all cameras of one setting agree on every screen.
    float Size() const;
    void SetSize(float size);
    float minWidth = Value("minWidth", 5.f);

    float depth = Value("depth", 0.f);
    // Draws the graphics of the world that name the same layer, besides the canvases that belong to it.
    std::string layer = Value("layer", std::string("World"));
    // Applied to the finished picture of this camera; none by default.
    std::shared_ptr<const Material> effect = Value("effect", std::shared_ptr<const Material>());

    // Points of the virtual screen. The world point has the z that is asked for.
    Vec2 WorldToScreen(Vec3 world) const;
    Vec3 ScreenToWorld(Vec2 screen, float z = 0) const;
    // A point of the screen in the rectangle's own coordinates, whose origin is its pivot.
    Vec2 ScreenToRect(Vec2 screen, const Rect& rect) const;

    Vec2 Center() const;

    // The shallowest enabled camera that draws the world; throws where there is none.
    static Camera& Main();

private:
    float size_ = Value("size", 5.f);
};

}  // namespace engine
