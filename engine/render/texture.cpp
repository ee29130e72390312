#include "engine/render/texture.h"

#include <stdexcept>

#include "engine/render/texture_store.h"

namespace engine {
namespace {

// Textures that are on show and have got new pixels since.
std::vector<Texture*>& Rewritten() {
    static std::vector<Texture*>& textures = *new std::vector<Texture*>;
    return textures;
}

}  // namespace

Texture::Texture(int width, int height) : width_(width), height_(height) {
    if (width <= 0 || height <= 0) throw std::invalid_argument("a texture needs a size");
}

Texture::~Texture() {
    std::erase(Rewritten(), this);
    TextureStore::Get().Remove(region_);
}

void Texture::Write(std::span<const std::uint8_t> rgba) {
    const auto count = static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_);
    if (rgba.size() != count * 4) throw std::invalid_argument("the pixels don't fit the texture's size");
    if (!waiting_) {
        waiting_ = std::make_unique<Pixels>(width_, height_);
        if (region_.page >= 0) Rewritten().push_back(this);
    }
    for (std::size_t i = 0; i < count; ++i) {
        const std::uint32_t alpha = rgba[i * 4 + 3];
        const auto multiplied = [&](std::size_t channel) {
            return (rgba[i * 4 + channel] * alpha + 127) / 255;
        };
        waiting_->data[i] = alpha << 24 | multiplied(0) << 16 | multiplied(1) << 8 | multiplied(2);
    }
}

const TextureRegion& Texture::Region() {
    if (!waiting_ && region_.page < 0) waiting_ = std::make_unique<Pixels>(width_, height_);
    if (waiting_) Upload();
    return region_;
}

void Texture::Upload() {
    if (region_.page < 0) {
        region_ = TextureStore::Get().Add(*waiting_);
    } else {
        TextureStore::Get().Write(region_, TexturePixels(*waiting_));
    }
    waiting_.reset();
}

bool Texture::UploadWaiting() {
    if (Rewritten().empty()) return false;
    for (Texture* texture : Rewritten()) {
        if (texture->waiting_) texture->Upload();
    }
    Rewritten().clear();
    return true;
}

}  // namespace engine
