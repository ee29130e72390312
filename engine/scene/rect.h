#pragma once

#include <array>

#include "engine/scene/transform.h"

namespace engine {

// The transform of everything on a canvas: a rectangle that is anchored to its parent. Its size is (anchorMax
// - anchorMin) * parentSize + sizeDelta. The anchored position is the distance to the pivot from its
// reference point between the anchors. Changing the pivot or the anchors keeps these numbers, so the
// rectangle moves.
class Rect : public Transform {
public:
    using Transform::Transform;

    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    Vec2 SizeDelta() const;
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetSizeDelta(Vec2 delta);

    Vec2 AnchoredPosition() const;
    void SetAnchoredPosition(Vec2 position);
    Vec3 AnchoredPosition3D() const;
    void SetAnchoredPosition3D(Vec3 position);

    // The distances of the lower left and upper right corners from their anchors.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsets(Vec2 min, Vec2 max);

    // The resulting size, independent of the anchors.
    Vec2 Size() const { return GetArea().Size(); }
    void SetSize(Vec2 size);
    void SetWidth(float width);
    void SetHeight(float height);

    // The rectangle in its own coordinates, whose origin is the pivot. Reading it completes pending layout.
    Area GetArea() const;
    std::array<Vec3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right

    void SetLocalPosition(Vec3 position) override;

    // Whether the layout is notified of changes to this rectangle and its children (layout_hook.h).
    void SetWatched(bool watched) { watched_ = watched; }
    // Notifies the layout if this rectangle is watched.
    void ReportChange();

private:
    friend class Object;

    void Place() const override;
    void TakeOver(const Transform& original) override;
    Vec2 Stretch() const;  // the part of the size that comes from the anchors
    // Call when the size may have changed. This affects the rectangle itself, its parent's layout and
    // stretched children.
    void MarkResized();
    void MarkStretched();

    Vec2 anchorMin_{0.5f, 0.5f};
    Vec2 anchorMax_{0.5f, 0.5f};
    Vec2 pivot_{0.5f, 0.5f};
    Vec2 sizeDelta_{100, 100};
    Vec2 anchored_{0, 0};
    mutable Vec2 size_{100, 100};
    bool watched_ = false;
};

}  // namespace engine
