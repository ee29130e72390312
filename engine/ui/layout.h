#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"
#include "engine/scene/rect.h"

namespace engine {

enum class Axis { Horizontal, Vertical };
inline constexpr Axis kAxes[] = {Axis::Horizontal, Axis::Vertical};

// Updates the layout below this rectangle immediately, inner groups first. Only needed after changes that
// can't be detected: reading a size or position completes pending layout by itself.
void RebuildNow(Rect& rect);

// The layout settings of a child. Without it the child's text, picture or own group determines its size.
class LayoutElement : public Component {
public:
    void SetPreferred(Vec2 size);   // a value below 0 sets no size
    void SetIgnored(bool ignored);  // the group neither moves it nor reserves space for it

    Vec2 Preferred() const { return preferred_; }
    bool IsIgnored() const { return ignored_; }
    void CopyFrom(const Component& source) override;

protected:
    void OnEnabledChanged() override;

private:
    Vec2 preferred_ = Value("preferred", Vec2(-1, -1));
    bool ignored_ = Value("ignored", false);
};

// How a group treats the width or height of its children.
enum class ChildSize {
    Own,        // keeps the child's size
    Preferred,  // sets the preferred size
    // Along the group, shares the remaining space among the children whose size isn't set by a LayoutElement.
    // Across the group, fills it.
    Fill,
};
void FromText(std::string_view text, ChildSize& size);

// Arranges its active children. While disabled, it leaves them where they are, so that they can be moved.
class LayoutGroup : public Component {
public:
    // The steps of the layout: first for all widths, then for all heights.
    virtual float PreferredLength(Axis axis) const = 0;
    virtual void Arrange(Axis axis) = 0;

    void OnCreate() override;
    void CopyFrom(const Component& source) override;

protected:
    void OnEnabledChanged() override;
    std::vector<Rect*> Members() const;

    Padding padding_ = Value("padding", Padding());
    Vec2 alignment_ = Value("align", Vec2(0, 1));
};

class LineLayout : public LayoutGroup {
public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing);

    float PreferredLength(Axis axis) const override;
    void Arrange(Axis axis) override;
    void CopyFrom(const Component& source) override;

protected:
    explicit LineLayout(Axis axis) : axis_(axis) {}

private:
    ChildSize Mode(Axis axis) const { return axis == Axis::Horizontal ? childWidth_ : childHeight_; }

    Axis axis_;
    float spacing_ = Value("spacing", 0.f);
    ChildSize childWidth_ = Value("childWidth", ChildSize::Own);
    ChildSize childHeight_ = Value("childHeight", ChildSize::Own);
};

// Arranges its children from top to bottom.
class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Vertical) {}
};

// Arranges its children from left to right.
class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}
};

// Cells of equal size in rows from the top left. `columns` sets the number of cells per row; by default as
// many as fit. An incomplete last row is aligned like the whole grid.
class GridLayout : public LayoutGroup {
public:
    float PreferredLength(Axis axis) const override;
    void Arrange(Axis axis) override;
    void CopyFrom(const Component& source) override;

private:
    int Columns() const;

    Vec2 cellSize_ = Value("cellSize", Vec2(100, 100));
    Vec2 spacing_ = Value("spacing", Vec2(0, 0));
    int columns_ = Value("columns", 0);
};

// Resizes its own rectangle to fit its content.
class FitContent : public Component {
public:
    bool FitsWidth() const { return width_; }
    bool FitsHeight() const { return height_; }

    void OnCreate() override;

protected:
    void OnEnabledChanged() override;

private:
    bool width_ = Value("width", false);
    bool height_ = Value("height", true);
};

}  // namespace engine
