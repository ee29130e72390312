#pragma once

#include <array>
#include <memory>

#include "engine/render/texture.h"

namespace engine {

class Sprite;

// Rounded corners and blurred shapes, made for the pixels on which they are seen. The pictures are shared and
// live as long as somebody draws them.
class SoftShape {
public:
    // A box with rounded corners, blurred over that many pixels: its middle can be stretched.
    static std::shared_ptr<const SoftShape> Box(float radius, float blur);
    // The blurred outline of a sprite shown in that size.
    static std::shared_ptr<const SoftShape> Of(const std::shared_ptr<const Sprite>& sprite, Vec2 size,
                                               float blur);

    explicit SoftShape(TextureRegion placed) : region(placed) {}
    ~SoftShape();
    SoftShape(const SoftShape&) = delete;
    SoftShape& operator=(const SoftShape&) = delete;

    TextureRegion region;
    float edge = 0;    // in pixels, the part on each side that is not stretched
    float margin = 0;  // in pixels, how far the picture reaches beyond the shape
    float part = 0;    // the edge as a share of the picture
};

}  // namespace engine
