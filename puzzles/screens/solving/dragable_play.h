#pragma once

#include "engine/ui/pointer.h"

namespace braxel {

// Interface of scenes with several boards side by side, which the player can drag.
class DragablePlay {
public:
    virtual ~DragablePlay() = default;
    virtual void OnStartDrag(engine::PointerEvent& event) = 0;
    virtual void OnDragBoard(engine::PointerEvent& event) = 0;
    virtual void OnEndDrag(engine::PointerEvent& event) = 0;
};

}  // namespace braxel
