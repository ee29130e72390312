#include "engine/render/raw_image.h"

#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {

REGISTER_COMPONENT(RawImage);

void RawImage::SetTexture(std::shared_ptr<Texture> texture) {
    if (texture == texture_) return;
    texture_ = std::move(texture);
    MarkResized();
}

Vec2 RawImage::PreferredSize(float) const {
    return texture_ ? Vec2(texture_->Width(), texture_->Height()) : Vec2(0);
}

void RawImage::CopyFrom(const Component& source) {
    Graphic::CopyFrom(source);
    texture_ = static_cast<const RawImage&>(source).texture_;
}

void RawImage::Draw(Mesh& mesh) {
    if (texture_) mesh.AddArea(texture_->Region(), GetRect().GetArea(), GetColor());
}

}  // namespace engine
