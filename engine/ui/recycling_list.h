#pragma once

#include <functional>
#include <vector>

#include "engine/anim/tween.h"
#include "engine/core/event.h"
#include "engine/scene/object.h"
#include "engine/ui/scroll_view.h"

namespace engine {

class RecyclingList;

// The data source of a list. Sizes are measured along the list, and are requested again for every layout.
class ListSource {
public:
    virtual ~ListSource() = default;
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;
    // Returns a cell that was taken from the list, activated and filled, or null.
    virtual Ref<Object> GetCellView(RecyclingList& list, int dataIndex, int cellIndex) = 0;
};

// A virtualised list: rows of any size and look, of which only the visible ones exist. It needs a ScrollView
// and owns the children of its content.
class RecyclingList : public Component {
public:
    // Loads nothing; call ReloadData afterwards.
    void SetSource(Ref<ListSource> source) { source_ = source; }
    Ref<ListSource> Source() const { return source_; }

    // Requests all data from the source inside this call, and scrolls to the start (0), the end (1) or a
    // place between.
    void ReloadData(float factor = 0);
    // Updates the visible cells without moving them.
    void RefreshActiveCells();
    // Call when the source has more items at its end. The visible cells don't change.
    void AppendData();

    // Call when the sizes of rows have changed: animates them to their new sizes.
    void ResizeCells(float seconds);

    // For the source: returns an unused copy of this template, or a new one. It is inactive.
    Object& TakeCell(Object& source);
    template <class Cell>
    Cell& TakeCell(const Ref<Cell>& source) {
        return *TakeCell(source->GetObject()).template Get<Cell>();
    }

    // Raised on every change of the position, also while the list is pulled past an end.
    Event<RecyclingList&, Vec2 /*normalised*/, float /*scroll position*/> onScrolled;

    // The distance in units from the start of the list to the start of the view.
    float ScrollPosition() const;
    void SetScrollPosition(float position);  // clamped
    float ScrollSize() const;                // the position at the end
    float ViewportSize() const;
    float NormalizedPosition() const;  // like that of the scroll view

    struct Jump {
        float listOffset = 0;  // the point of the view to which the cell moves: 0 is the start, 1 the end
        float cellOffset = 0;  // the point of the cell that moves there
        bool useSpacing = true;
        Curve ease;
        float seconds = 0;  // 0 jumps immediately
        // Also called if nothing had to move, or if ReloadData ended the jump. A newer jump replaces it.
        std::function<void()> done;
    };
    void JumpToDataIndex(int dataIndex, Jump jump);
    void JumpToDataIndex(int dataIndex) { JumpToDataIndex(dataIndex, {}); }

    int FirstVisibleIndex() const;  // -1 in an empty list
    int LastVisibleIndex() const;
    float CellStart(int dataIndex) const;  // its edges, as scroll positions
    float CellEnd(int dataIndex) const;
    Ref<Object> CellAt(int dataIndex) const;  // null while it isn't visible

    ScrollView& GetScrollView() const { return *view_; }
    Ref<Rect> Content() const { return GetScrollView().Content(); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    struct PooledCell {
        Ref<Object> object;
        Life source;
        bool used;
    };
    struct ShownCell {
        int index;
        Ref<Object> object;
    };

    void Prepare();
    Axis Along() const;
    int Count() const { return static_cast<int>(ends_.size()); }
    void Measure();
    void LayOut(const std::vector<float>& lengths);
    std::vector<float> Lengths() const;
    void UpdateCells();
    void Release(const ShownCell& cell);
    void Place(const ShownCell& cell);
    void Report();

    Ref<ListSource> source_;
    Ref<ScrollView> view_;
    float spacing_ = Value("spacing", 0.f);
    float paddingHead_ = Value("paddingHead", 0.f);
    float paddingTail_ = Value("paddingTail", 0.f);
    std::vector<float> starts_, ends_;  // of all cells, as scroll positions
    std::vector<PooledCell> pool_;
    std::vector<ShownCell> shown_;
    Tween resizing_;
    float reported_ = 0;
};

}  // namespace engine
