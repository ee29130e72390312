#pragma once

namespace engine {

class Rect;

// Notifies the layout, which is built on top of the scene, of changes, and lets it finish before anybody
// reads a rectangle. There is one implementation.
class LayoutHook {
public:
    virtual ~LayoutHook() = default;

    // Called for a rectangle with Rect::SetWatched when its size changes, or when one of its children is
    // added, removed, reordered, switched on or off, or resized.
    virtual void OnChanged(Rect& watched) = 0;

    // Completes all pending layout. Called before a size, anchored position or world position is read while
    // `pending` is set. The implementation has to clear `pending` before it reads any.
    virtual void Settle() = 0;

    inline static LayoutHook* installed = nullptr;
    inline static bool pending = false;

    static void SettlePending() {
        if (pending && installed) installed->Settle();
    }
};

}  // namespace engine
