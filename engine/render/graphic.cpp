#include "engine/render/graphic.h"

#include "engine/render/draw_list.h"
#include "engine/render/theme.h"
#include "engine/scene/object.h"

namespace engine {

int SortingLayer(std::string_view name) {
    const auto& layers = Theme::Get().SortingLayers();
    const auto found = std::find(layers.begin(), layers.end(), name);
    if (found == layers.end()) throw std::runtime_error("no sorting layer " + std::string(name));
    return static_cast<int>(found - layers.begin());
}

void Graphic::SetColor(Color color) {
    if (color_ == color) return;
    color_ = color;
    MarkChanged();
}

void Graphic::SetMaterial(std::shared_ptr<const Material> material) {
    if (material == material_) return;
    material_ = std::move(material);
    ownsMaterial_ = false;
    MarkChanged();
}

const std::shared_ptr<const Material>& Graphic::OwnMaterial() {
    if (material_ && !ownsMaterial_) {
        SetMaterial(material_->Copy());
        ownsMaterial_ = true;
    }
    return material_;
}

Vec2 Graphic::PreferredSize(float) const {
    return {0, 0};
}

void Graphic::SetSortingLayer(std::string_view name) {
    sorting_.layer = SortingLayer(name);
    DrawList::Get().MarkReordered();
}

void Graphic::SetSortingOrder(int order) {
    if (sorting_.order == order) return;
    sorting_.order = order;
    DrawList::Get().MarkReordered();
}

void Graphic::CopyFrom(const Component& source) {
    const auto& original = static_cast<const Graphic&>(source);
    color_ = original.color_;
    material_ = original.ownsMaterial_ ? original.material_->Copy() : original.material_;
    ownsMaterial_ = original.ownsMaterial_;
    takesPointer = original.takesPointer;
    sorting_ = original.sorting_;
}

Area Graphic::Bounds() const {
    return GetObject().HasRect() ? GetRect().GetArea() : Area{-0.5f, -0.5f, 1, 1};
}

void Graphic::MarkResized() {
    MarkChanged();
    if (GetObject().HasRect()) GetRect().ReportChange();
    const Ref<Object> parent = GetObject().Parent();
    if (parent && parent->HasRect()) parent->GetRect().ReportChange();
}

}  // namespace engine
