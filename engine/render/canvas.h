#pragma once

#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/render/graphic.h"

namespace engine {

// The root of an interface, 1080 units wide and as high as the screen. It lies in the world and fills the
// view of its camera. Without a camera it is the overlay, which is drawn last. Inside another canvas it only
// has its own drawing order.
class Canvas : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Canvas();
    ~Canvas() override;

    Ref<Camera> GetCamera() const { return camera_; }
    bool IsNested() const;
    View GetView() const { return camera_ ? camera_->GetView() : OverlayView(); }
    static View OverlayView();

    // The drawing order among the canvases and world graphics of the same camera. A nested canvas that sets
    // neither value is drawn at its place in the hierarchy.
    Sorting sorting{SortingLayer(Value("sortingLayer", std::string("Default"))), Value("order", 0)};

    // Returns the canvas that an object is on; for nested ones, the outermost.
    static Ref<Canvas> Of(const Object& object);

    void OnCreate() override { Fit(); }
    void OnShow() override { Fit(); }
    void CopyFrom(const Component& source) override { sorting = static_cast<const Canvas&>(source).sorting; }

    // Places canvases in front of their cameras. Called after every change of screen or camera.
    void Fit();
    static void FitAll();
    static const std::vector<Canvas*>& All();

private:
    Ref<Camera> camera_ = BindOptional("camera");
    View fitted_{{0, 0}, 0};
    Vec2 screen_{0, 0};
};

struct GraphicHit {
    Ref<Graphic> graphic;
    Ref<Camera> camera;  // null for the overlay
    Vec3 worldPoint{0, 0, 0};
};
// Returns the graphics on canvases that accept the pointer at a point of the virtual screen, topmost first.
// Excludes those that a mask hides.
std::vector<GraphicHit> GraphicsAt(Vec2 screen);

}  // namespace engine
