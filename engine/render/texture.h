#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/math.h"

namespace engine {

class TextureStore;

// A place in graphics memory that pictures are drawn from.
struct TextureRegion {
    int page = -1;  // which texture; small pictures share one, so that they are drawn in one call
    int layer = 0;
    Vec2 min{0, 0};  // texture coordinates of the upper left and lower right corner
    Vec2 max{0, 0};
};

// A picture that code writes, such as the frames of a moving picture.
class Texture {
public:
    Texture(int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }

    // All pixels by rows from the top; bytes in the order red, green, blue, alpha, colours not multiplied by
    // alpha.
    void Write(std::span<const std::uint8_t> rgba);

    const TextureRegion& Region() const { return region_; }

private:
    int width_, height_;
    TextureRegion region_;
};

}  // namespace engine
