#pragma once

#include <array>

#include "engine/scene/transform.h"

namespace engine {

// The transform of everything on a canvas: a rectangle held by anchors in its parent. With p the parent's
// size: size = (anchorMax - anchorMin) * p + sizeDelta, and the anchored position runs from the pivot's place
// between the anchors to the pivot. Writing pivot or anchors leaves the numbers, so the rectangle moves.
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

    // Distances of the lower left and upper right corners from their anchors.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsets(Vec2 min, Vec2 max);

    // The resulting size, whatever the anchors are.
    Vec2 Size() const { return GetArea().Size(); }
    void SetSize(Vec2 size);
    void SetWidth(float width);
    void SetHeight(float height);

    // In own coordinates, whose origin is the pivot. Reading settles pending layout.
    Area GetArea() const;
    std::array<Vec3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right

    void SetLocalPosition(Vec3 position) override;

    // Whether layout hears of changes of this rectangle and its children (layout_hook.h).
    void SetWatched(bool watched) { watched_ = watched; }
    // Tells layout, if it wants to hear of this one.
    void ReportChange();

private:
    friend class Object;

    void Place() const override;
    void TakeOver(const Transform& original) override;
    Vec2 Stretch() const;  // the part of the size that the anchors give
    // The size may be another one: for this rectangle, for its parent's layout and for stretched children.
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
