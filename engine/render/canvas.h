#pragma once

#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/render/graphic.h"

namespace engine {

// The root of an interface: 1080 units wide and as high as the screen. It lies in the world and fills the
// view of its camera; without one it is the overlay, drawn last, in the place of the topmost canvas. Inside
// another canvas it only has a drawing order of its own.
class Canvas : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Canvas();
    ~Canvas() override;

    Ref<Camera> GetCamera() const { return camera_; }
    bool IsNested() const;
    View GetView() const { return camera_ ? camera_->GetView() : OverlayView(); }
    static View OverlayView();

    // Where it stands among the canvases of its camera, and among the world graphics that camera draws. A
    // nested canvas that sets neither is drawn in its place in the hierarchy.
    Sorting sorting{SortingLayer(Value("sortingLayer", std::string("Default"))), Value("order", 0)};

    // The canvas that an object lies on, at the root of any nested ones.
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
    Ref<Camera> camera;  // none on the overlay
    Vec3 worldPoint{0, 0, 0};
};
// The graphics on canvases that take the pointer at a point of the virtual screen, topmost first. What a mask
// hides is left out.
std::vector<GraphicHit> GraphicsAt(Vec2 screen);

}  // namespace engine
