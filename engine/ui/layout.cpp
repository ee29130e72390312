#include "engine/ui/layout.h"

#include <algorithm>

#include "engine/app/frame_loop.h"
#include "engine/core/call_out.h"
#include "engine/core/log.h"
#include "engine/render/graphic.h"
#include "engine/scene/component_types.h"
#include "engine/scene/layout_hook.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"

namespace engine {

namespace {

int Index(Axis axis) {
    return static_cast<int>(axis);
}

template <class T>
Ref<T> Enabled(const Rect& rect) {
    auto found = rect.GetObject().Get<T>();
    return found && found->IsEnabled() ? found : Ref<T>();
}

bool Fits(const Rect& rect, Axis axis) {
    const auto fit = Enabled<FitContent>(rect);
    return fit && (axis == Axis::Horizontal ? fit->FitsWidth() : fit->FitsHeight());
}

float Preferred(const Rect& rect, Axis axis) {
    const int index = Index(axis);
    float length = -1;
    if (const auto element = Enabled<LayoutElement>(rect)) length = element->Preferred()[index];
    if (length < 0) {
        if (const auto group = Enabled<LayoutGroup>(rect)) length = group->PreferredLength(axis);
    }
    if (length < 0) {
        const float width = axis == Axis::Horizontal ? -1 : rect.Size().x;
        for (const auto& graphic : rect.GetObject().GetAll<Graphic>()) {
            const float wanted = graphic->PreferredSize(width)[index];
            // Only a text can have a preferred length of 0.
            if (wanted > 0 || dynamic_cast<const Label*>(graphic.Get())) length = std::max(length, wanted);
        }
    }
    return length < 0 ? rect.Size()[index] : length;
}

// Returns the length of a child that its group doesn't resize.
float OwnLength(const Rect& rect, Axis axis) {
    return Fits(rect, axis) ? Preferred(rect, axis) : rect.Size()[Index(axis)];
}

bool TakesPart(const Rect& rect) {
    return Enabled<LayoutGroup>(rect) || Enabled<FitContent>(rect);
}

// Places a child at a distance from the left or upper edge.
void Place(Rect& child, Axis axis, float start, float length) {
    const int index = Index(axis);
    Vec2 size = child.SizeDelta();
    size[index] = length;
    child.SetSizeDelta(size);
    Vec2 position = child.AnchoredPosition();
    const float pivot = child.Pivot()[index];
    position[index] = axis == Axis::Horizontal ? start + pivot * length : -start - (1 - pivot) * length;
    child.SetAnchoredPosition(position);
}

// Collects rectangles with an outdated layout. The layout of a group depends on the groups inside it, and
// determines theirs, so connected groups are always updated together, from the topmost rectangle.
class PendingLayout : public LayoutHook {
public:
    static PendingLayout& Get() {
        static auto& layout = *new PendingLayout;
        return layout;
    }

    void OnChanged(Rect& watched) override {
        Rect& top = Top(watched);
        if (current_ == &top) return;  // the layout itself has caused this change
        if (!settling_) pending = true;
        tops_.push_back(&top);
    }

    void Settle() override {
        pending = false;
        if (settling_) return;
        settling_ = true;
        // Stops if rectangles keep changing each other's sizes, which then have no stable layout.
        constexpr int kMaxRounds = 10'000;
        int rounds = 0;
        while (!tops_.empty() && rounds++ < kMaxRounds) {
            const Ref<Rect> top = tops_.front();
            std::erase(tops_, top);
            if (top) Arrange(*top);
        }
        if (!tops_.empty()) {
            log::Error("layout of {} never settles", tops_.front() ? tops_.front()->GetObject().Path() : "?");
            tops_.clear();
        }
        settling_ = false;
    }

private:
    PendingLayout() {
        installed = this;
        FrameLoop::Get().Attach(FrameStep::Layout, "layout", [] { SettlePending(); });
    }

    static Rect& Top(Rect& rect) {
        Rect* top = &rect;
        for (auto parent = rect.GetObject().Parent();
             parent && parent->HasRect() && TakesPart(parent->GetRect()); parent = parent->Parent()) {
            top = &parent->GetRect();
        }
        return *top;
    }

    void Arrange(Rect& top) {
        current_ = &top;
        CallOut("layout", &top, [&] {
            for (const Axis axis : kAxes) Arrange(top, axis);
        });
        current_ = nullptr;
    }
    void Arrange(Rect& rect, Axis axis) {
        if (Fits(rect, axis)) {
            const float length = Preferred(rect, axis);
            axis == Axis::Horizontal ? rect.SetWidth(length) : rect.SetHeight(length);
        }
        const auto group = Enabled<LayoutGroup>(rect);
        if (group) group->Arrange(axis);
        for (const auto& child : rect.GetObject().Children()) {
            if (child->IsActive() && child->HasRect() && TakesPart(child->GetRect())) {
                Arrange(child->GetRect(), axis);
            }
        }
    }

    std::vector<Ref<Rect>> tops_;
    Rect* current_ = nullptr;
    bool settling_ = false;
};

void Watch(Component& component) {
    component.GetRect().SetWatched(true);
    PendingLayout::Get().OnChanged(component.GetRect());
}

void Changed(Component& component) {
    if (component.GetObject().HasRect()) PendingLayout::Get().OnChanged(component.GetRect());
}

void MarkAll(Rect& rect) {
    for (const auto& child : rect.GetObject().Children()) {
        if (child->IsActive() && child->HasRect()) MarkAll(child->GetRect());
    }
    if (TakesPart(rect)) PendingLayout::Get().OnChanged(rect);
}

}  // namespace

void RebuildNow(Rect& rect) {
    MarkAll(rect);
    PendingLayout::Get().Settle();
}

void LayoutElement::SetPreferred(Vec2 size) {
    preferred_ = size;
    Changed(*this);
}

void LayoutElement::SetIgnored(bool ignored) {
    ignored_ = ignored;
    Changed(*this);
}

void LayoutElement::OnEnabledChanged() {
    Changed(*this);
}

void FromText(std::string_view text, ChildSize& size) {
    ReadChoice(text, {"own", "preferred", "fill"}, size);
}

void LayoutGroup::OnCreate() {
    Watch(*this);
}

void LayoutGroup::OnEnabledChanged() {
    Changed(*this);
}

std::vector<Rect*> LayoutGroup::Members() const {
    std::vector<Rect*> members;
    for (const auto& child : GetObject().Children()) {
        if (!child->IsActive() || !child->HasRect()) continue;
        const auto element = Enabled<LayoutElement>(child->GetRect());
        if (!element || !element->IsIgnored()) members.push_back(&child->GetRect());
    }
    // Members are anchored to the upper left corner, so that their positions don't depend on the group's
    // size.
    for (Rect* member : members) {
        constexpr Vec2 kCorner{0, 1};
        if (member->AnchorMin() == kCorner && member->AnchorMax() == kCorner) continue;
        const Vec2 size = member->Size();
        member->SetAnchors(kCorner, kCorner);
        member->SetSizeDelta(size);
    }
    return members;
}

void LineLayout::SetSpacing(float spacing) {
    if (spacing_ == spacing) return;
    spacing_ = spacing;
    Changed(*this);
}

float LineLayout::PreferredLength(Axis axis) const {
    const auto members = Members();
    float sum = 0, most = 0;
    for (const Rect* member : members) {
        const float length =
            Mode(axis) == ChildSize::Own ? OwnLength(*member, axis) : Preferred(*member, axis);
        sum += length;
        most = std::max(most, length);
    }
    if (!members.empty()) sum += spacing_ * static_cast<float>(members.size() - 1);
    const float around =
        axis == Axis::Horizontal ? padding_.left + padding_.right : padding_.top + padding_.bottom;
    return around + (axis == axis_ ? sum : most);
}

void LineLayout::Arrange(Axis axis) {
    const auto members = Members();
    if (members.empty()) return;
    const bool horizontal = axis == Axis::Horizontal;
    const float before = horizontal ? padding_.left : padding_.top;
    const float after = horizontal ? padding_.right : padding_.bottom;
    const float room = GetRect().Size()[Index(axis)] - before - after;
    const float alignment = horizontal ? alignment_.x : 1 - alignment_.y;

    std::vector<float> lengths;
    for (const Rect* member : members) {
        lengths.push_back(Mode(axis) == ChildSize::Own ? OwnLength(*member, axis) : Preferred(*member, axis));
    }
    if (axis != axis_) {
        for (std::size_t i = 0; i < members.size(); ++i) {
            const float length = Mode(axis) == ChildSize::Fill ? room : lengths[i];
            Place(*members[i], axis, before + (room - length) * alignment, length);
        }
        return;
    }

    float left = room - spacing_ * static_cast<float>(members.size() - 1);
    if (Mode(axis) == ChildSize::Fill) {
        std::vector<std::size_t> sharing;
        for (std::size_t i = 0; i < members.size(); ++i) {
            const auto element = Enabled<LayoutElement>(*members[i]);
            if (element && element->Preferred()[Index(axis)] >= 0) {
                left -= lengths[i];
            } else {
                sharing.push_back(i);
            }
        }
        for (const std::size_t i : sharing)
            lengths[i] = std::max(0.f, left / static_cast<float>(sharing.size()));
        if (!sharing.empty()) left = 0;
    } else {
        for (const float length : lengths) left -= length;
        if (left < 0 && horizontal && childWidth_ == ChildSize::Preferred) {
            float& longest = *std::ranges::max_element(lengths);
            longest = std::max(0.f, longest + std::exchange(left, 0.f));
        }
    }
    float at = before + left * alignment;
    for (std::size_t i = 0; i < members.size(); ++i) {
        Place(*members[i], axis, at, lengths[i]);
        at += lengths[i] + spacing_;
    }
}

int GridLayout::Columns() const {
    if (columns_ > 0) return columns_;
    const float room = GetRect().Size().x - padding_.left - padding_.right;
    return std::max(1, static_cast<int>((room + spacing_.x + 0.01f) / (cellSize_.x + spacing_.x)));
}

float GridLayout::PreferredLength(Axis axis) const {
    const int members = static_cast<int>(Members().size());
    if (axis == Axis::Horizontal) {
        const int columns = columns_ > 0 ? std::min(columns_, members) : members;
        return padding_.left + padding_.right + static_cast<float>(columns) * (cellSize_.x + spacing_.x) -
               (columns > 0 ? spacing_.x : 0);
    }
    const int rows = (members + Columns() - 1) / Columns();
    return padding_.top + padding_.bottom + static_cast<float>(rows) * (cellSize_.y + spacing_.y) -
           (rows > 0 ? spacing_.y : 0);
}

void GridLayout::Arrange(Axis axis) {
    const auto members = Members();
    const int count = static_cast<int>(members.size());
    if (count == 0) return;
    const int columns = Columns();
    const int index = Index(axis);
    const bool horizontal = axis == Axis::Horizontal;
    const int lines = horizontal ? std::min(columns, count) : (count + columns - 1) / columns;
    const float pitch = cellSize_[index] + spacing_[index];
    const float before = horizontal ? padding_.left : padding_.top;
    const float after = horizontal ? padding_.right : padding_.bottom;
    const float left =
        GetRect().Size()[index] - before - after - static_cast<float>(lines) * pitch + spacing_[index];
    const float start = before + left * (horizontal ? alignment_.x : 1 - alignment_.y);
    const int inLastRow = (count - 1) % columns + 1;
    const float lastShift = horizontal ? static_cast<float>(lines - inLastRow) * pitch * alignment_.x : 0;
    for (int i = 0; i < count; ++i) {
        const int line = horizontal ? i % columns : i / columns;
        const float shift = i >= count - inLastRow ? lastShift : 0;
        Place(*members[static_cast<std::size_t>(i)], axis, start + static_cast<float>(line) * pitch + shift,
              cellSize_[index]);
    }
}

void FitContent::OnCreate() {
    Watch(*this);
}

void FitContent::OnEnabledChanged() {
    Changed(*this);
}

void LayoutElement::CopyFrom(const Component& source) {
    const auto& original = static_cast<const LayoutElement&>(source);
    preferred_ = original.preferred_;
    ignored_ = original.ignored_;
}

void LayoutGroup::CopyFrom(const Component& source) {
    const auto& original = static_cast<const LayoutGroup&>(source);
    padding_ = original.padding_;
    alignment_ = original.alignment_;
}

void LineLayout::CopyFrom(const Component& source) {
    LayoutGroup::CopyFrom(source);
    const auto& original = static_cast<const LineLayout&>(source);
    spacing_ = original.spacing_;
}

void GridLayout::CopyFrom(const Component& source) {
    LayoutGroup::CopyFrom(source);
    const auto& original = static_cast<const GridLayout&>(source);
    cellSize_ = original.cellSize_;
    spacing_ = original.spacing_;
    columns_ = original.columns_;
}

REGISTER_COMPONENT(LayoutElement);
REGISTER_COMPONENT(VerticalLayout);
REGISTER_COMPONENT(HorizontalLayout);
REGISTER_COMPONENT(GridLayout);
REGISTER_COMPONENT(FitContent);

}  // namespace engine
