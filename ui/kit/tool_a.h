#pragma once

#include <memory>
#include <vector>

#include "engine/scene/object.h"
#include "engine/ui/scroll_view.h"

namespace braxel {

// What one cell of a ToolA shows.
class ItemBase {
public:
    virtual ~ItemBase() = default;

    virtual void Init() {}  // once, when it has its object
    virtual void SetSelect(bool select) { isSelect = select; }
    virtual void ChangeIndexID(int newIndex);  // by itself a cell shows its index
    virtual void RefreshImgs() {}

    engine::Ref<engine::Object> trs;  // the cell
    engine::Ref<engine::ScrollView> rect;
    engine::Ref<engine::Object> dragTrs;  // of the owner
    std::vector<int> listID;              // the ids of all items
    int index = 0, id = 0;
    bool isSelect = false;
};

// A grid that scrolls over any number of items with as many cells as are in view: those that leave at one end
// come back at the other. It lies on the content of the scroll view.
class ToolA : public engine::Component {
public:
    // `tempGo` is copied for each cell; `isHal` scrolls sideways, and then fills column by column.
    template <class T>
    std::vector<std::shared_ptr<T>> InitInfo(engine::Vec2 cellSize, float spaceSize,
                                             engine::Ref<engine::Object> tempGo,
                                             engine::Ref<engine::ScrollView> scrollRect, int itemCount,
                                             const std::vector<int>& listID,
                                             engine::Ref<engine::Object> trs = {}, bool isHal = false) {
        Measure(cellSize, spaceSize, std::move(scrollRect), itemCount, isHal);
        std::vector<std::shared_ptr<T>> cells;
        while (CanUseMore()) {
            cells.push_back(std::make_shared<T>());
            cells.back()->listID = listID;
            cells.back()->dragTrs = trs;
            AddCell(cells.back(), *tempGo);
        }
        return cells;
    }
    void RefData(int realityCount);  // shows the items 0 to realityCount - 1
    void UpdateItems();
    void Move2Index(int index, float timeUse);

    int nowSelectIndex = -999;
    bool isSelectEvent = true;  // a cell that comes back learns whether it is the selected one

private:
    void Measure(engine::Vec2 cellSize, float spaceSize, engine::Ref<engine::ScrollView> scrollRect,
                 int itemCount, bool isHal);
    bool CanUseMore() const;
    void AddCell(const std::shared_ptr<ItemBase>& cell, engine::Object& source);
    void SetSizeDelta();
    void Follow();
    void Place(const ItemBase& cell) const;
    int Across() const { return isHal_ ? colCount_ : rowCount_; }  // cells in a line
    float Pitch() const { return spaceSize_ + (isHal_ ? cellSize_.x : cellSize_.y); }

    std::vector<std::shared_ptr<ItemBase>> list_;
    engine::Ref<engine::ScrollView> scrollRect_;
    engine::Vec2 cellSize_{0, 0};
    float spaceSize_ = 0;
    int rowCount_ = 1, colCount_ = 1;  // cells beside and below each other
    int itemCount_ = 0;
    bool isHal_ = false;
};

}  // namespace braxel
