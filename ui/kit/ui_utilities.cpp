#include "ui/kit/ui_utilities.h"

#include <algorithm>

#include "engine/render/canvas.h"
#include "engine/scene/object.h"
#include "engine/ui/scroll_view.h"

namespace braxel {

using engine::Area;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

namespace {

Vec3 Middle(const Rect& rect) {
    return rect.ToWorld({rect.GetArea().Center(), 0});
}

// Returns a position relative to the lower left corner of `space`.
Vec2 PlaceIn(const Rect& space, Vec3 world) {
    return Vec2(space.ToLocal(world)) - space.GetArea().Min();
}

}  // namespace

float UIUtilities::GetScrollRectCenteredValue(const Rect& target) {
    const auto view = target.GetObject().GetInParents<engine::ScrollView>();
    if (!view) return -1;
    const float seen = view->GetRect().Size().y;
    const float length = view->Content()->Size().y;
    if (length <= seen) return 1;
    const float place = PlaceIn(*view->Content(), Middle(target)).y;
    return std::clamp((place - seen / 2) / (length - seen), 0.f, 1.f);
}

Vec2 UIUtilities::NormalizedPositionInParentCanvas(const Rect& element) {
    const Rect& canvas = engine::Canvas::Of(element.GetObject())->GetRect();
    return PlaceIn(canvas, Middle(element)) / canvas.Size();
}

Area UIUtilities::GetNormalizedBoundsInsideCanvas(const Rect& element) {
    const Vec2 size = element.Size() / engine::Canvas::Of(element.GetObject())->GetRect().Size();
    const Vec2 corner = NormalizedPositionInParentCanvas(element) - size / 2.f;
    return {corner.x, corner.y, size.x, size.y};
}

Vec2 UIUtilities::SwitchToRectTransform(const Rect& from, const Rect& to) {
    return to.AnchoredPosition() + Vec2(to.ToLocal(Middle(from))) - to.GetArea().Center();
}

}  // namespace braxel
