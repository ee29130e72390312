#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/math.h"
#include "engine/render/texture.h"

namespace engine {

struct Vertex {
    Vec2 position;  // in pixels from the lower left corner of the view
    Vec2 texture;
    std::uint16_t layer, maskLayer;
    std::uint16_t color[4];  // half floats: factors may exceed 1
    std::uint16_t local[2];  // place in the graphic's rectangle, for materials
    Vec2 mask;
};

// What hides parts of a graphic: a convex outline, and the shape of one picture.
struct Clip {
    std::vector<Vec2> outline;  // counter-clockwise, in pixels; empty lets everything through
    TextureRegion picture;
    glm::mat3x2 toPicture{0};  // from pixels to the picture's texture coordinates
    unsigned serial = 0;       // another one for every change
};

// The triangles of one graphic. A graphic draws into it in its own coordinates, y up.
class Mesh {
public:
    struct Corner {
        Vec2 at;
        Vec2 picture;  // (0, 0) is the picture's lower left corner, (1, 1) the upper right one
    };

    // Colours are not multiplied by alpha. A negative alpha adds light instead of covering.
    void AddArea(const TextureRegion& region, const Area& at, Color color, const Area& part = {0, 0, 1, 1});
    // A convex outline in either direction.
    void AddPolygon(const TextureRegion& region, std::span<const Corner> corners, Color color);

    // How many pixels one own unit measures.
    float PixelsPerUnit() const { return pixelsPerUnit_; }
    // Whether it stands upright, so that pictures made for its pixels can be shown unchanged.
    bool IsUpright() const { return upright_; }
    // The nearest place that falls between pixels.
    Vec2 Snap(Vec2 local) const;

    // For the renderer.
    struct Place {
        glm::mat3x2 toPixels{0};
        Area bounds;  // the graphic's rectangle, to which the materials' coordinates refer
        const Clip* clip = nullptr;
        float alpha = 1;
    };
    void Begin(const Place& place);
    struct Part {
        int page;
        std::uint32_t firstIndex, indexCount;
    };
    std::span<const Part> Parts() const { return parts_; }
    std::span<const Vertex> Vertices() const { return vertices_; }
    std::span<const std::uint16_t> Indices() const { return indices_; }
    const Area& PixelBounds() const { return pixelBounds_; }

private:
    std::vector<Vertex> vertices_;
    std::vector<std::uint16_t> indices_;
    std::vector<Part> parts_;
    Place place_;
    Area pixelBounds_;
    float pixelsPerUnit_ = 1;
    bool upright_ = true;
};

}  // namespace engine
