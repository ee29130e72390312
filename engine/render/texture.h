#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/math.h"

namespace engine {

struct Pixels;

// A region of a texture that contains a picture.
struct TextureRegion {
    int page = -1;  // the index of the texture; -1 if empty
    int layer = 0;
    Vec2 min{0, 0};  // texture coordinates of the upper left and lower right corners
    Vec2 max{0, 0};
};

// A picture that code writes, such as the current frame of a GIF.
class Texture {
public:
    Texture(int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }

    // Sets all pixels, in rows from the top, as RGBA bytes with straight alpha. They are uploaded when the
    // texture is next drawn.
    void Write(std::span<const std::uint8_t> rgba);

    const TextureRegion& Region();
    // For the renderer: uploads all new pixels. Returns whether there were any.
    static bool UploadWaiting();

private:
    void Upload();

    int width_, height_;
    // Freed after the first upload, since most textures are written once. If a texture is written again, more
    // updates will follow, so it keeps its buffer.
    std::unique_ptr<Pixels> pixels_;
    bool isWaiting_ = false;  // whether it waits to be drawn
    TextureRegion region_;
};

}  // namespace engine
