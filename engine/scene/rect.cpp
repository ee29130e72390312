#include "engine/scene/rect.h"

#include "engine/scene/layout_hook.h"
#include "engine/scene/object.h"

namespace engine {
namespace {

const Rect* ParentRect(const Rect& rect) {
    const Ref<Object> parent = rect.GetObject().Parent();
    return parent && parent->HasRect() ? &parent->GetRect() : nullptr;
}

}  // namespace

void Rect::Place() const {
    const Rect* parent = ParentRect(*this);
    const Vec2 outer = parent ? parent->size_ : Vec2(0, 0);
    const Vec2 corner = parent ? -parent->pivot_ * outer : Vec2(0, 0);
    size_ = (anchorMax_ - anchorMin_) * outer + sizeDelta_;
    const Vec2 place = corner + (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_) * outer + anchored_;
    position_ = {place, position_.z};
}

void Rect::TakeOver(const Transform& original) {
    Transform::TakeOver(original);
    const auto* rect = dynamic_cast<const Rect*>(&original);
    if (!rect) {
        anchored_ = original.LocalPosition();
        return;
    }
    anchorMin_ = rect->anchorMin_;
    anchorMax_ = rect->anchorMax_;
    pivot_ = rect->pivot_;
    sizeDelta_ = rect->sizeDelta_;
    anchored_ = rect->anchored_;
}

void Rect::ReportChange() {
    if (watched_ && LayoutHook::installed) LayoutHook::installed->OnChanged(*this);
}

void Rect::MarkStretched() {
    MarkMoved();
    ReportChange();
    for (const auto& child : GetObject().Children()) {
        if (!child->HasRect()) continue;
        Rect& rect = child->GetRect();
        if (rect.anchorMin_ != rect.anchorMax_) rect.MarkStretched();
    }
}

void Rect::MarkResized() {
    MarkStretched();
    GetObject().ReportChildChange();
}

void Rect::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchorMin_ && max == anchorMax_) return;
    anchorMin_ = min;
    anchorMax_ = max;
    MarkResized();
}

void Rect::SetPivot(Vec2 pivot) {
    if (pivot == pivot_) return;
    pivot_ = pivot;
    MarkResized();
}

Vec2 Rect::SizeDelta() const {
    LayoutHook::SettlePending();
    return sizeDelta_;
}

void Rect::SetSizeDelta(Vec2 delta) {
    if (delta == sizeDelta_) return;
    sizeDelta_ = delta;
    MarkResized();
}

Vec2 Rect::AnchoredPosition() const {
    LayoutHook::SettlePending();
    return anchored_;
}

void Rect::SetAnchoredPosition(Vec2 position) {
    if (position == anchored_) return;
    anchored_ = position;
    MarkMoved();
}

Vec3 Rect::AnchoredPosition3D() const {
    return {AnchoredPosition(), position_.z};
}

void Rect::SetAnchoredPosition3D(Vec3 position) {
    SetAnchoredPosition(position);
    if (position.z == position_.z) return;
    position_.z = position.z;
    MarkMoved();
}

Vec2 Rect::OffsetMin() const {
    return AnchoredPosition() - pivot_ * sizeDelta_;
}

Vec2 Rect::OffsetMax() const {
    return AnchoredPosition() + (Vec2(1, 1) - pivot_) * sizeDelta_;
}

void Rect::SetOffsets(Vec2 min, Vec2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + pivot_ * (max - min));
}

Vec2 Rect::Stretch() const {
    // Reads the parent's size only if it matters, so that resizing many rows doesn't trigger a layout for
    // each.
    const Rect* parent = anchorMin_ == anchorMax_ ? nullptr : ParentRect(*this);
    return parent ? (anchorMax_ - anchorMin_) * parent->Size() : Vec2(0, 0);
}

void Rect::SetSize(Vec2 size) {
    SetSizeDelta(size - Stretch());
}

void Rect::SetWidth(float width) {
    SetSizeDelta({width - Stretch().x, sizeDelta_.y});
}

void Rect::SetHeight(float height) {
    SetSizeDelta({sizeDelta_.x, height - Stretch().y});
}

Area Rect::GetArea() const {
    LayoutHook::SettlePending();
    Refresh();
    const Vec2 corner = -pivot_ * size_;
    return {corner.x, corner.y, size_.x, size_.y};
}

std::array<Vec3, 4> Rect::WorldCorners() const {
    const Area area = GetArea();
    const Vec2 min = area.Min(), max = area.Max();
    return {ToWorld({min, 0}), ToWorld({min.x, max.y, 0}), ToWorld({max, 0}), ToWorld({max.x, min.y, 0})};
}

void Rect::SetLocalPosition(Vec3 position) {
    const Vec2 move = Vec2(position) - Vec2(LocalPosition());
    SetAnchoredPosition3D({anchored_ + move, position.z});
}

}  // namespace engine
