#pragma once

#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/scene/component.h"

namespace engine {

class Camera;
class Graphic;

// The root of an interface: 1080 units wide and as high as the screen. It lies in the world and fills the
// view of its camera; without one it is the overlay, drawn last, in the place of the topmost canvas camera.
// Inside another canvas it only has a drawing order of its own.
class Canvas : public Component {
public:
    Canvas();
    ~Canvas() override;

    Ref<Camera> GetCamera() const { return camera_; }
    void SetCamera(Ref<Camera> camera);
    bool IsOverlay() const;
    bool IsNested() const;

    // Where a canvas stands among the others of its camera, and among the world graphics that camera draws.
    int order = Value("order", 0);
    std::string sortingLayer = Value("sortingLayer", std::string());

    Vec2 Size() const;

    // The canvas that an object lies on, at the root of any nested ones.
    static Ref<Canvas> Of(const Object& object);

    void OnCreate() override;
    void OnShow() override;

    // Brings the canvas to its place before its camera. Done at every change of screen and camera.
    void Fit();
    static void FitAll();

private:
    Ref<Camera> camera_ = BindOptional("camera");
};

// The camera that shows the object's canvas, or the one in whose place the overlay lies.
Camera& CameraOf(const Object& object);

struct GraphicHit {
    Ref<Graphic> graphic;
    Ref<Camera> camera;  // none on the overlay
    Vec3 worldPoint;
};
// The graphics on canvases that take the pointer at a point of the virtual screen, topmost first. What a mask
// hides is left out.
std::vector<GraphicHit> GraphicsAt(Vec2 screen);

}  // namespace engine
