#pragma once

#include "engine/render/graphic.h"
#include "engine/render/sprite.h"

namespace engine {

// Draws a sprite in the world around its object's origin, in the sprite's WorldSize. Draws nothing without a
// sprite.
class SpriteRenderer : public Graphic {
public:
    const std::shared_ptr<const Sprite>& GetSprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<const Sprite> sprite);

    // Repeats the picture over this size; 0 draws it once in its original size.
    void SetTiledSize(Vec2 size);
    Vec2 TiledSize() const { return tiledSize_; }

    void CopyFrom(const Component& source) override;

protected:
    void Draw(Mesh& mesh) override;
    Area Bounds() const override;

private:
    std::shared_ptr<const Sprite> sprite_ = Value("sprite", std::shared_ptr<const Sprite>());
    Vec2 tiledSize_ = Value("tiledSize", Vec2(0, 0));
    Vec2 pivot_ = Value("pivot", Vec2(0.5f, 0.5f));
};

}  // namespace engine
