#pragma once

#include "engine/ui/pointer.h"

namespace braxel {

// A visit to boards that lie side by side and are slid by drags.
class DragablePlay {
public:
    virtual ~DragablePlay() = default;
    virtual void OnStartDrag(engine::PointerEvent& event) = 0;
    virtual void OnDragBoard(engine::PointerEvent& event) = 0;
    virtual void OnEndDrag(engine::PointerEvent& event) = 0;
};

}  // namespace braxel
