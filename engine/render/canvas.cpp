#include "engine/render/canvas.h"

#include "engine/app/frame_loop.h"
#include "engine/app/screen.h"
#include "engine/render/draw_list.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {
namespace {

std::vector<Canvas*>& Canvases() {
    static std::vector<Canvas*>& canvases = *new std::vector<Canvas*>;
    return canvases;
}

}  // namespace

REGISTER_COMPONENT(Canvas);

Canvas::Canvas() {
    static const bool attached = [] {
        FrameLoop::Get().Attach(FrameStep::Layout, "canvases", &Canvas::FitAll);
        Screen::Get().onResized.Add([] { FitAll(); });
        return true;
    }();
    (void)attached;
    Canvases().push_back(this);
}

Canvas::~Canvas() {
    std::erase(Canvases(), this);
}

bool Canvas::IsNested() const {
    const Ref<Object> parent = GetObject().Parent();
    return parent && parent->GetInParents<Canvas>();
}

View Canvas::OverlayView() {
    const Canvas* top = nullptr;
    for (const Canvas* canvas : Canvases()) {
        if (!canvas->camera_ || !canvas->camera_->IsActiveAndEnabled()) continue;
        if (!top || canvas->camera_->depth > top->camera_->depth) top = canvas;
    }
    if (top) return top->camera_->GetView();
    const auto cameras = Camera::AllActive();
    return cameras.empty() ? View{} : cameras.front()->GetView();
}

Ref<Canvas> Canvas::Of(const Object& object) {
    Ref<Canvas> found = object.GetInParents<Canvas>();
    while (found) {
        const Ref<Object> parent = found->GetObject().Parent();
        const Ref<Canvas> outer = parent ? parent->GetInParents<Canvas>() : Ref<Canvas>();
        if (!outer) break;
        found = outer;
    }
    return found;
}

void Canvas::Fit() {
    if (IsNested()) return;
    const View view = GetView();
    const Vec2 screen = Screen::Get().Size();
    if (view == fitted_ && screen == screen_) return;
    fitted_ = view;
    screen_ = screen;

    Rect& rect = GetRect();
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta(screen);
    rect.SetLocalScale(2 * view.size / screen.y);
    // A camera below its own canvas moves with it, so the canvas must not follow it.
    if (!camera_ || !camera_->GetObject().IsBelow(GetObject())) {
        rect.SetPosition({view.center, rect.Position().z});
    }
}

const std::vector<Canvas*>& Canvas::All() {
    return Canvases();
}

void Canvas::FitAll() {
    for (std::size_t i = 0; i < Canvases().size(); ++i) {
        if (Canvases()[i]->IsActiveAndEnabled()) Canvases()[i]->Fit();
    }
}

}  // namespace engine
