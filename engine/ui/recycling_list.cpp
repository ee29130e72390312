#include "engine/ui/recycling_list.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <utility>

#include "engine/core/call_out.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {

void RecyclingList::OnCreate() {
    Prepare();
}

// Also called before OnCreate: a list can be filled while it is not active yet.
void RecyclingList::Prepare() {
    if (view_) return;
    view_ = GetObject().Get<ScrollView>();
    view_->follow_ = [this](bool newFrame) {
        UpdateCells();
        if (newFrame) Report();
    };
    Rect& content = *view_->Content();
    // Anchors the start of the content to the start of the view, so that positions are relative to it.
    if (Along() == Axis::Vertical) {
        content.SetAnchors({content.AnchorMin().x, 1}, {content.AnchorMax().x, 1});
        content.SetPivot({content.Pivot().x, 1});
    } else {
        content.SetAnchors({0, content.AnchorMin().y}, {0, content.AnchorMax().y});
        content.SetPivot({0, content.Pivot().y});
    }
}

void RecyclingList::OnDestroy() {
    if (view_) view_->follow_ = nullptr;
}

Axis RecyclingList::Along() const {
    return view_->vertical ? Axis::Vertical : Axis::Horizontal;
}

void RecyclingList::Measure() {
    resizing_.Kill();
    std::vector<float> lengths;
    const int count = source_ ? source_->GetNumberOfCells(*this) : 0;
    for (int i = 0; i < count; ++i) lengths.push_back(source_->GetCellViewSize(*this, i));
    LayOut(lengths);
}

std::vector<float> RecyclingList::Lengths() const {
    std::vector<float> lengths;
    std::ranges::transform(ends_, starts_, std::back_inserter(lengths), std::minus());
    return lengths;
}

void RecyclingList::LayOut(const std::vector<float>& lengths) {
    starts_.clear();
    ends_.clear();
    float at = paddingHead_;
    for (const float length : lengths) {
        if (!starts_.empty()) at += spacing_;
        starts_.push_back(at);
        at += length;
        ends_.push_back(at);
    }
    at += paddingTail_;
    Rect& content = *Content();
    Along() == Axis::Vertical ? content.SetHeight(at) : content.SetWidth(at);
}

void RecyclingList::ReloadData(float factor) {
    Prepare();
    const auto ended = std::exchange(view_->glided_, nullptr);
    for (const ShownCell& cell : std::exchange(shown_, {})) Release(cell);
    Measure();
    SetScrollPosition(factor * ScrollSize());
    if (ended) CallOut("end of a jump", this, ended);
}

void RecyclingList::RefreshActiveCells() {
    Prepare();
    for (const ShownCell& cell : std::exchange(shown_, {})) Release(cell);
    UpdateCells();
}

void RecyclingList::AppendData() {
    Prepare();
    Measure();
    UpdateCells();
}

// Rows that unfold get their content before they grow. Rows that fold up are updated after they have shrunk.
void RecyclingList::ResizeCells(float seconds) {
    Prepare();
    const std::vector<float> from = Lengths();
    Measure();
    const std::vector<float> to = Lengths();
    LayOut(from);
    const auto grows = [&](const ShownCell& cell) {
        const auto index = static_cast<std::size_t>(cell.index);
        return to[index] > from[index];
    };
    for (const ShownCell& cell : shown_) {
        if (grows(cell)) Release(cell);
    }
    std::erase_if(shown_, grows);
    UpdateCells();
    resizing_ = Tween::Value(this, 0.f, 1.f, seconds, [=, this](float share) {
        std::vector<float> lengths;
        std::ranges::transform(from, to, std::back_inserter(lengths),
                               [=](float before, float after) { return std::lerp(before, after, share); });
        LayOut(lengths);
        for (const ShownCell& cell : shown_) Place(cell);
        UpdateCells();
    });
    resizing_.OnComplete(this, &RecyclingList::RefreshActiveCells);
}

Object& RecyclingList::TakeCell(Object& source) {
    Prepare();
    for (PooledCell& cell : pool_) {
        if (cell.used || cell.source != source.GetLife() || !cell.object) continue;
        cell.used = true;
        return *cell.object;
    }
    Object& copy = source.Copy(&Content()->GetObject());
    copy.SetActive(false);
    pool_.push_back({&copy, source.GetLife(), true});
    return copy;
}

void RecyclingList::Release(const ShownCell& cell) {
    if (!cell.object) return;
    for (PooledCell& pooled : pool_) {
        if (pooled.object == cell.object) pooled.used = false;
    }
    cell.object->SetActive(false);
}

void RecyclingList::UpdateCells() {
    const int first = FirstVisibleIndex();
    const int last = LastVisibleIndex();
    // Cells that leave the view are reused for those that enter it.
    std::vector<ShownCell> leaving;
    std::erase_if(shown_, [&](const ShownCell& cell) {
        const bool leaves = first < 0 || cell.index < first || cell.index > last;
        if (leaves) leaving.push_back(cell);
        return leaves;
    });
    for (const ShownCell& cell : leaving) Release(cell);
    for (int i = std::max(first, 0); i <= last; ++i) {
        if (std::ranges::any_of(shown_, [&](const ShownCell& cell) { return cell.index == i; })) continue;
        ShownCell cell{i, {}};
        CallOut("list source", this, [&] { cell.object = source_->GetCellView(*this, i, i - first); });
        Place(cell);
        shown_.push_back(cell);
    }
}

void RecyclingList::Place(const ShownCell& cell) {
    if (!cell.object) return;
    Rect& rect = cell.object->GetRect();
    const auto index = static_cast<std::size_t>(cell.index);
    const float length = ends_[index] - starts_[index];
    if (Along() == Axis::Vertical) {
        rect.SetAnchors({rect.AnchorMin().x, 1}, {rect.AnchorMax().x, 1});
        rect.SetSizeDelta({rect.SizeDelta().x, length});
        rect.SetAnchoredPosition(
            {rect.AnchoredPosition().x, -starts_[index] - (1 - rect.Pivot().y) * length});
    } else {
        rect.SetAnchors({0, rect.AnchorMin().y}, {0, rect.AnchorMax().y});
        rect.SetSizeDelta({length, rect.SizeDelta().y});
        rect.SetAnchoredPosition({starts_[index] + rect.Pivot().x * length, rect.AnchoredPosition().y});
    }
}

void RecyclingList::Report() {
    const float position = ScrollPosition();
    const bool pulled = position < -0.01f || position > ScrollSize() + 0.01f;
    if (!pulled && std::abs(position - reported_) <= 0.01f) return;
    reported_ = position;
    onScrolled.RaiseEach("list scrolling", *this, view_->NormalizedPosition(), position);
}

float RecyclingList::ScrollPosition() const {
    return view_ ? view_->Measure(Along()).offset : 0;
}

void RecyclingList::SetScrollPosition(float position) {
    Prepare();
    view_->asked_ = {};
    position = std::clamp(position, 0.f, ScrollSize());
    view_->Motion(Along()).JumpTo(position);
    view_->MoveTo(Along(), position);
    UpdateCells();
}

float RecyclingList::ScrollSize() const {
    if (!view_) return 0;
    const auto span = view_->Measure(Along());
    return span.high - span.low;
}

float RecyclingList::ViewportSize() const {
    return view_ ? view_->Measure(Along()).view : 0;
}

float RecyclingList::NormalizedPosition() const {
    return view_ ? view_->Normalized(Along()) : 1;
}

void RecyclingList::JumpToDataIndex(int dataIndex, Jump jump) {
    Prepare();
    view_->glided_ = nullptr;
    float target = ScrollPosition();
    if (Count() > 0) {
        dataIndex = std::clamp(dataIndex, 0, Count() - 1);
        const float length = CellEnd(dataIndex) - CellStart(dataIndex) + (jump.useSpacing ? spacing_ : 0);
        target = CellStart(dataIndex) + jump.cellOffset * length - jump.listOffset * ViewportSize();
        target = std::clamp(target, 0.f, ScrollSize());
    }
    if (jump.seconds > 0 && std::abs(target - ScrollPosition()) > 0.01f) {
        view_->GlideTo(Along(), target, jump.seconds, jump.ease, std::move(jump.done));
        return;
    }
    SetScrollPosition(target);
    if (jump.done) CallOut("end of a jump", this, jump.done);
}

int RecyclingList::FirstVisibleIndex() const {
    const auto first = std::ranges::upper_bound(ends_, ScrollPosition());
    return std::min(static_cast<int>(first - ends_.begin()), Count() - 1);
}

int RecyclingList::LastVisibleIndex() const {
    const auto behind = std::ranges::lower_bound(starts_, ScrollPosition() + ViewportSize());
    return std::max(static_cast<int>(behind - starts_.begin()) - 1, Count() > 0 ? 0 : -1);
}

float RecyclingList::CellStart(int dataIndex) const {
    return starts_.at(static_cast<std::size_t>(dataIndex));
}

float RecyclingList::CellEnd(int dataIndex) const {
    return ends_.at(static_cast<std::size_t>(dataIndex));
}

Ref<Object> RecyclingList::CellAt(int dataIndex) const {
    const auto shown = std::ranges::find(shown_, dataIndex, &ShownCell::index);
    return shown == shown_.end() ? Ref<Object>() : shown->object;
}

REGISTER_COMPONENT(RecyclingList);

}  // namespace engine
