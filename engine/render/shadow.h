#pragma once

#include "engine/render/graphic.h"
#include "engine/render/sprite.h"

namespace engine {

// A soft copy of the picture of the object's image, drawn behind the image.
class Shadow : public Graphic {
public:
    Shadow() : Shadow({0, 0, 0, 0.35f}, {0, -8}, 20) {}

    Vec2 offset;
    float blur;  // in units

    // The image shows another picture, which its shadow follows.
    void TextureChanged() { MarkChanged(); }

protected:
    Shadow(Color color, Vec2 offset, float blur);
    void Draw(Mesh& mesh) override;
};

// Light around the picture of the object's image.
class Glow : public Shadow {
public:
    Glow() : Shadow({0.96f, 0.66f, 0.07f, 0.8f}, {0, 0}, 24) {}
};

}  // namespace engine
