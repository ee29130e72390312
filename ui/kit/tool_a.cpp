#include "ui/kit/tool_a.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/anim/tween.h"
#include "engine/scene/component_types.h"

namespace braxel {

using engine::Vec2;

REGISTER_COMPONENT(ToolA);

void ItemBase::ChangeIndexID(int newIndex) {
    index = id = newIndex;
    trs->SetName(std::to_string(newIndex));
    RefreshImgs();
}

void ToolA::Measure(Vec2 cellSize, float spaceSize, engine::Ref<engine::ScrollView> scrollRect, int itemCount,
                    bool isHal) {
    for (const auto& cell : list_) cell->trs->Destroy();
    list_.clear();
    cellSize_ = cellSize, spaceSize_ = spaceSize, itemCount_ = itemCount, isHal_ = isHal;
    scrollRect_ = std::move(scrollRect);
    const Vec2 fitting = (scrollRect_->GetRect().Size() - spaceSize) / (cellSize + spaceSize);
    // One line more than fits along the scroll direction, since the first and the last one may both be cut
    // off.
    const auto along = [](float cells) { return static_cast<int>(std::ceil(cells)) + 1; };
    const auto across = [](float cells) { return std::max(static_cast<int>(cells), 1); };
    rowCount_ = isHal ? along(fitting.x) : across(fitting.x);
    colCount_ = isHal ? across(fitting.y) : along(fitting.y);
    GetRect().SetAnchors(isHal ? Vec2(0, 0) : Vec2(0, 1), isHal ? Vec2(0, 1) : Vec2(1, 1));
    GetRect().SetPivot({0, 1});
    SetSizeDelta();
    scrollRect_->onValueChanged.Clear();
    scrollRect_->onValueChanged.Add(this, [this](Vec2) { Follow(); });
}

void ToolA::SetSizeDelta() {
    const int lines = (itemCount_ + Across() - 1) / Across();
    const float length = spaceSize_ + static_cast<float>(lines) * Pitch();
    GetRect().SetSizeDelta(isHal_ ? Vec2(length, 0) : Vec2(0, length));
}

bool ToolA::CanUseMore() const {
    return std::cmp_less(list_.size(), std::min(rowCount_ * colCount_, itemCount_));
}

void ToolA::AddCell(const std::shared_ptr<ItemBase>& cell, engine::Object& source) {
    cell->trs = &source.Copy(&GetObject());
    cell->trs->SetActive(true);
    cell->rect = scrollRect_;
    cell->index = static_cast<int>(list_.size());
    list_.push_back(cell);
    cell->Init();
    cell->ChangeIndexID(cell->index);
    Place(*cell);
}

void ToolA::Place(const ItemBase& cell) const {
    const int line = cell.index / Across(), inLine = cell.index % Across();
    const Vec2 place = isHal_ ? Vec2(line, inLine) : Vec2(inLine, line);
    const Vec2 middle = spaceSize_ + cellSize_ / 2.f + place * (cellSize_ + spaceSize_);
    engine::Rect& rect = cell.trs->GetRect();
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchoredPosition({middle.x, -middle.y});
}

// A ring buffer: each cell shows the visible item whose index modulo the number of cells is its own.
void ToolA::Follow() {
    const Vec2 scrolled = GetRect().AnchoredPosition();
    const float passed = (isHal_ ? -scrolled.x : scrolled.y) / Pitch();
    const int first = std::max(static_cast<int>(passed), 0) * Across();
    const int cells = rowCount_ * colCount_;
    for (const auto& cell : list_) {
        const int index = first + ((cell->index - first) % cells + cells) % cells;
        if (index == cell->index || index >= itemCount_) continue;
        cell->ChangeIndexID(index);
        if (isSelectEvent) cell->SetSelect(index == nowSelectIndex);
        Place(*cell);
    }
}

void ToolA::RefData(int realityCount) {
    std::vector<int> ids(static_cast<std::size_t>(realityCount));
    std::iota(ids.begin(), ids.end(), 0);
    for (const auto& cell : list_) cell->listID = ids;
    itemCount_ = realityCount;
    UpdateItems();
    SetSizeDelta();
}

void ToolA::UpdateItems() {
    for (const auto& cell : list_) cell->ChangeIndexID(cell->index);
}

void ToolA::Move2Index(int index, float timeUse) {
    const float way = static_cast<float>(index / Across()) * Pitch();
    engine::Tween::MoveAnchored(this, isHal_ ? Vec2(-way, engine::kKeep) : Vec2(engine::kKeep, way), timeUse);
}

}  // namespace braxel
