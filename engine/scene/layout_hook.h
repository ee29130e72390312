#pragma once

namespace engine {

class Rect;

// Lets layout, which is built on top of the scene, learn of changes and finish before anybody reads a
// rectangle. There is one implementation.
class LayoutHook {
public:
    virtual ~LayoutHook() = default;

    // About a rectangle with Rect::SetWatched: it got another size; or one of its children came, went,
    // changed its place among its siblings, was switched on or off, or got another size.
    virtual void OnChanged(Rect& watched) = 0;

    // Brings all pending layout up to date. Called before a size, anchored position or world position is read
    // while `pending` is set; clear it before reading any from in here.
    virtual void Settle() = 0;

    inline static LayoutHook* installed = nullptr;
    inline static bool pending = false;

    static void SettlePending() {
        if (pending && installed) installed->Settle();
    }
};

}  // namespace engine
