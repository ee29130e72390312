#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"
#include "engine/scene/rect.h"

namespace engine {

enum class Axis { Horizontal, Vertical };
inline constexpr Axis kAxes[] = {Axis::Horizontal, Axis::Vertical};

// Arranges what is below this rectangle now, inner groups first. Needed only after changes that no layout can
// notice: reading a size or position settles pending layout by itself.
void RebuildNow(Rect& rect);

// A child's wishes to its layout group; without one its text, picture or own group decides.
class LayoutElement : public Component {
public:
    void SetPreferred(Vec2 size);   // below 0: undecided
    void SetIgnored(bool ignored);  // the group neither moves it nor leaves room for it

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
    Own,        // keeps it
    Preferred,  // gives the preferred one
    Fill,       // shares what is left among those that have no LayoutElement; across the group, all there is
};
void FromText(std::string_view text, ChildSize& size);

// Arranges its active children. Disabled, it leaves them where they are, free to be moved.
class LayoutGroup : public Component {
public:
    // Layout's own steps, first for all widths, then for all heights.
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

// From top to bottom.
class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Vertical) {}
};

// From left to right.
class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}
};

// Cells of one size in rows from the top left, as many in a row as fit or as `columns` says. A last row that
// is not full is aligned like the whole.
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

// Gives its own rectangle the size that the content needs.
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
