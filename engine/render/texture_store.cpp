#include "engine/render/texture_store.h"

#include <epoxy/gl.h>

#include <cmath>

namespace engine {
namespace {

constexpr int kSide = 1024;    // of the shared texture
constexpr int kLevels = 3;     // each with half the size, for pictures that are drawn smaller
constexpr int kBorder = 4;     // repeats the picture's edge, so that neighbours never shine through
constexpr int kLargest = 768;  // what shares it

int RoundUp(int value) {
    return (value + kBorder - 1) / kBorder * kBorder;
}

unsigned MakeTexture(int width, int height, int layers, int levels) {
    unsigned name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D_ARRAY, name);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, GL_RGBA8, width, height, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER,
                    levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return name;
}

// Cairo's pixels have blue first.
void SwapRedAndBlue() {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_SWIZZLE_B, GL_RED);
}

void Upload(Pixels pixels, int x, int y, int layer) {
    for (int level = 0; level < kLevels; ++level) {
        if (level > 0) pixels = pixels.Halved();
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, x >> level, y >> level, layer, pixels.width,
                        pixels.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data.data());
    }
}

}  // namespace

TextureStore& TextureStore::Get() {
    static TextureStore& store = *new TextureStore;  // outlives every static holder of a picture
    return store;
}

TextureStore::TextureStore() {
    pages_.emplace_back();
}

TextureRegion TextureStore::MakeRegion(int page, glm::ivec3 place, int width, int height) const {
    const Page& in = pages_[static_cast<std::size_t>(page)];
    const Vec2 size(in.width, in.height);
    return {page, place.z, Vec2(place.x, place.y) / size, Vec2(place.x + width, place.y + height) / size};
}

TextureRegion TextureStore::Add(const Pixels& pixels) {
    if (pixels.width > kLargest || pixels.height > kLargest) {
        const int width = RoundUp(pixels.width), height = RoundUp(pixels.height);
        const int page = AddPage({MakeTexture(width, height, 1, kLevels), width, height, 1});
        SwapRedAndBlue();
        const TextureRegion region = MakeRegion(page, {0, 0, 0}, pixels.width, pixels.height);
        Write(region, pixels);
        return region;
    }
    const glm::ivec3 place =
        Allocate(RoundUp(pixels.width) + 2 * kBorder, RoundUp(pixels.height) + 2 * kBorder);
    const TextureRegion region =
        MakeRegion(0, place + glm::ivec3(kBorder, kBorder, 0), pixels.width, pixels.height);
    Write(region, pixels);
    return region;
}

void TextureStore::Write(const TextureRegion& region, const Pixels& pixels) {
    const Page& page = pages_[static_cast<std::size_t>(region.page)];
    const int x = static_cast<int>(std::lround(region.min.x * static_cast<float>(page.width)));
    const int y = static_cast<int>(std::lround(region.min.y * static_cast<float>(page.height)));
    const int border = region.page == 0 ? kBorder : 0;
    glBindTexture(GL_TEXTURE_2D_ARRAY, page.name);
    Upload(pixels.Part(-border, -border, RoundUp(pixels.width) + 2 * border,
                       RoundUp(pixels.height) + 2 * border),
           x - border, y - border, region.layer);
}

void TextureStore::Remove(TextureRegion& region) {
    if (region.page < 0) return;
    Page& page = pages_[static_cast<std::size_t>(region.page)];
    if (region.page > 0) {
        glDeleteTextures(1, &page.name);
        page = {};
    } else {
        const int x = static_cast<int>(std::lround(region.min.x * kSide)) - kBorder;
        const int y = static_cast<int>(std::lround(region.min.y * kSide)) - kBorder;
        for (Shelf& shelf : shelves_) {
            if (shelf.layer != region.layer || shelf.y != y) continue;
            auto& spans = shelf.spans;
            auto span = std::find_if(spans.begin(), spans.end(), [x](const Span& s) { return s.x == x; });
            if (span == spans.end()) break;
            span->isFree = true;
            if (const auto next = std::next(span); next != spans.end() && next->isFree) {
                span->width += next->width;
                spans.erase(next);
            }
            if (span != spans.begin() && std::prev(span)->isFree) {
                std::prev(span)->width += span->width;
                spans.erase(span);
            }
            break;
        }
    }
    region = {};
}

TextureRegion TextureStore::AddTarget(int width, int height) {
    return {AddPage({MakeTexture(width, height, 1, 1), width, height, 1}), 0, {0, 1}, {1, 0}};
}

int TextureStore::AddPage(Page page) {
    for (std::size_t i = 1; i < pages_.size(); ++i) {
        if (pages_[i].name) continue;
        pages_[i] = page;
        return static_cast<int>(i);
    }
    pages_.push_back(page);
    return static_cast<int>(pages_.size()) - 1;
}

void TextureStore::Grow() {
    Page& shared = pages_[0];
    const Page old = shared;
    shared = {MakeTexture(kSide, kSide, old.layers + 1, kLevels), kSide, kSide, old.layers + 1};
    SwapRedAndBlue();
    filled_.push_back(0);
    if (!old.name) return;
    GLint bound = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &bound);
    unsigned reader = 0;
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    for (int layer = 0; layer < old.layers; ++layer) {
        for (int level = 0; level < kLevels; ++level) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old.name, level, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, 0, 0, layer, 0, 0, kSide >> level,
                                kSide >> level);
        }
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<unsigned>(bound));
    glDeleteFramebuffers(1, &reader);
    glDeleteTextures(1, &old.name);
}

glm::ivec3 TextureStore::Allocate(int width, int height) {
    // Shelves have few different heights, so that a freed place fits the next picture.
    const int step = height <= 64 ? 8 : height <= 256 ? 32 : 64;
    const int shelfHeight = (height + step - 1) / step * step;
    for (Shelf& shelf : shelves_) {
        if (shelf.height != shelfHeight) continue;
        for (std::size_t i = 0; i < shelf.spans.size(); ++i) {
            const Span span = shelf.spans[i];
            if (!span.isFree || span.width < width) continue;
            shelf.spans[i] = {span.x, width, false};
            if (span.width > width) {
                shelf.spans.insert(shelf.spans.begin() + static_cast<std::ptrdiff_t>(i) + 1,
                                   {span.x + width, span.width - width, true});
            }
            return {span.x, shelf.y, shelf.layer};
        }
    }
    for (std::size_t layer = 0;; ++layer) {
        if (layer == filled_.size()) Grow();
        if (filled_[layer] + shelfHeight > kSide) continue;
        shelves_.push_back({static_cast<int>(layer),
                            filled_[layer],
                            shelfHeight,
                            {{0, width, false}, {width, kSide - width, true}}});
        filled_[layer] += shelfHeight;
        return {0, shelves_.back().y, static_cast<int>(layer)};
    }
}

std::size_t TextureStore::Bytes() const {
    std::size_t bytes = 0;
    for (const Page& page : pages_) {
        bytes += static_cast<std::size_t>(page.width) * static_cast<std::size_t>(page.height) *
                 static_cast<std::size_t>(page.layers) * 4 * 21 / 16;
    }
    return bytes;
}

}  // namespace engine
