#pragma once

#include <memory>

#include "engine/render/mesh.h"

namespace engine {

class Sprite;

// Rounded corners and blurred shapes, rendered for the pixels on which they are seen. The pictures are
// shared, and exist as long as they are used.
class SoftShape {
public:
    // A box with rounded corners, blurred by that many pixels. AddTo stretches its middle.
    static std::shared_ptr<const SoftShape> Box(Vec2 size, float radius, float blur);
    // The blurred outline of a sprite that is shown in that size.
    static std::shared_ptr<const SoftShape> Of(const std::shared_ptr<const Sprite>& sprite, Vec2 size,
                                               float blur);

    explicit SoftShape(TextureRegion placed) : region(placed) {}
    ~SoftShape();
    SoftShape(const SoftShape&) = delete;
    SoftShape& operator=(const SoftShape&) = delete;

    // Draws the shape around that area of the mesh's graphic.
    void AddTo(Mesh& mesh, const Area& area, Color color) const;

    TextureRegion region;
    float margin = 0;  // in pixels, the distance by which the picture exceeds the shape
    Vec2 edge{0, 0};   // in pixels, the part on each side that isn't stretched
    Vec2 part{0, 0};   // the same as a share of the picture
};

}  // namespace engine
