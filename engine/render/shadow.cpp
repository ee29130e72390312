#include "engine/render/shadow.h"

#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {

REGISTER_COMPONENT(Shadow);
REGISTER_COMPONENT(Glow);

Shadow::Shadow(Color color, Vec2 offset, float blur)
    : offset_(Value("offset", offset)), blur_(Value("blur", blur)) {
    takesPointer = false;
    SetColor(Value("color", color));
}

void Shadow::CopyFrom(const Component& source) {
    Graphic::CopyFrom(source);
    offset_ = static_cast<const Shadow&>(source).offset_;
    blur_ = static_cast<const Shadow&>(source).blur_;
}

void Shadow::Draw(Mesh& mesh) {
    const auto image = GetObject().Get<Image>();
    if (!image || !image->GetSprite()) return;
    const float perUnit = mesh.PixelsPerUnit();
    if (perUnit <= 0) return;
    Area area = GetRect().GetArea();
    const Vec2 place = area.Min() + offset_;
    const std::shared_ptr<const Sprite>& sprite = image->GetSprite();
    if (sprite == Sprite::White()) {
        const float radius = std::min({image->Radius(), area.width / 2, area.height / 2});
        shape_ = SoftShape::Box(radius * perUnit, blur_ * perUnit);
        const float margin = shape_->margin / perUnit, edge = shape_->edge / perUnit, part = shape_->part;
        area = {place.x - margin, place.y - margin, area.width + 2 * margin, area.height + 2 * margin};
        mesh.AddSliced(shape_->region, area, {edge, edge, edge, edge}, {part, part, part, part}, GetColor());
        return;
    }
    shape_ = SoftShape::Of(sprite, area.Size() * perUnit, blur_ * perUnit);
    const float margin = shape_->margin / perUnit;
    area = {place.x - margin, place.y - margin, area.width + 2 * margin, area.height + 2 * margin};
    mesh.AddArea(shape_->region, area, GetColor());
}

}  // namespace engine
