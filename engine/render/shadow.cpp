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
    area.x += offset_.x, area.y += offset_.y;
    const std::shared_ptr<const Sprite>& sprite = image->GetSprite();
    if (sprite == Sprite::White()) {
        const float radius = std::min({image->Radius(), area.width / 2, area.height / 2});
        shape_ = SoftShape::Box(area.Size() * perUnit, radius * perUnit, blur_ * perUnit);
    } else {
        if (!sprite->HasAlpha()) return;
        shape_ = SoftShape::Of(sprite, area.Size() * perUnit, blur_ * perUnit);
    }
    shape_->AddTo(mesh, area, GetColor());
}

}  // namespace engine
