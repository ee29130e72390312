#pragma once

#include "engine/scene/rect.h"

namespace braxel {

// Where things on the screen are, seen from others.
class UIUtilities {
public:
    // The position of the scroll view around `target` at which it stands in the middle; -1 outside of one.
    static float GetScrollRectCenteredValue(const engine::Rect& target);

    // As shares of the canvas, from its lower left corner.
    static engine::Vec2 NormalizedPositionInParentCanvas(const engine::Rect& element);
    static engine::Area GetNormalizedBoundsInsideCanvas(const engine::Rect& element);

    // The anchored position at which `to` lies over the middle of `from`.
    static engine::Vec2 SwitchToRectTransform(const engine::Rect& from, const engine::Rect& to);
};

}  // namespace braxel
