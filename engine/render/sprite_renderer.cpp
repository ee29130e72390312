#include "engine/render/sprite_renderer.h"

#include "engine/scene/component_types.h"

namespace engine {

REGISTER_COMPONENT(SpriteRenderer);

void SpriteRenderer::SetSprite(std::shared_ptr<const Sprite> sprite) {
    if (sprite == sprite_) return;
    sprite_ = std::move(sprite);
    MarkChanged();
}

void SpriteRenderer::SetTiledSize(Vec2 size) {
    if (size == tiledSize_) return;
    tiledSize_ = size;
    MarkChanged();
}

void SpriteRenderer::CopyFrom(const Component& source) {
    Graphic::CopyFrom(source);
    const auto& original = static_cast<const SpriteRenderer&>(source);
    sprite_ = original.sprite_;
    tiledSize_ = original.tiledSize_;
}

Area SpriteRenderer::Bounds() const {
    if (!sprite_) return {0, 0, 0, 0};
    const Vec2 size = tiledSize_ == Vec2(0) ? sprite_->WorldSize() : tiledSize_;
    const Vec2 min = -pivot_ * size;
    return {min.x, min.y, size.x, size.y};
}

void SpriteRenderer::Draw(Mesh& mesh) {
    if (!sprite_) return;
    const Area area = Bounds();
    const Vec2 tile = sprite_->WorldSize();
    const TextureRegion& region = sprite_->Region(tile.x * mesh.PixelsPerUnit());
    mesh.Keep(sprite_);
    if (tiledSize_ == Vec2(0) || sprite_ == Sprite::White()) {
        mesh.AddArea(region, area, GetColor());
    } else {
        mesh.AddTiled(region, area, tile, GetColor());
    }
}

}  // namespace engine
