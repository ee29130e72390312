#include "engine/render/texture_store.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>

#include "engine/data/resources.h"

namespace engine {
namespace {

constexpr int kSide = 1024;  // of shared textures
// A full texture is followed by another one, since growing it would copy everything. Allocating four layers
// takes longer than a frame, which nobody notices at the start.
constexpr int kFirstLayers = 4, kMoreLayers = 1;
constexpr int kLevels = std::tuple_size_v<decltype(TexturePixels::levels)>;
constexpr int kBorder = 4;           // padding that repeats the picture's edge, against bleeding
constexpr int kMaxSharedSide = 768;  // largest side of a picture that shares a texture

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

// Cairo's pixels begin with blue.
void SwapRedAndBlue() {
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_SWIZZLE_B, GL_RED);
}

bool FitsShared(int width, int height) {
    return width <= kMaxSharedSide && height <= kMaxSharedSide;
}

}  // namespace

TexturePixels::TexturePixels(const Pixels& pixels) : width(pixels.width), height(pixels.height) {
    const int border = FitsShared(width, height) ? kBorder : 0;
    levels[0] = pixels.Part(-border, -border, RoundUp(width) + 2 * border, RoundUp(height) + 2 * border);
    for (std::size_t i = 1; i < levels.size(); ++i) levels[i] = levels[i - 1].Halved();
}

TextureStore& TextureStore::Get() {
    static TextureStore& store = *new TextureStore;  // never destroyed: static objects hold pictures
    return store;
}

TextureRegion TextureStore::MakeRegion(int page, glm::ivec3 place, int width, int height) const {
    const Page& in = pages_[static_cast<std::size_t>(page)];
    const Vec2 size(in.width, in.height);
    return {page, place.z, Vec2(place.x, place.y) / size, Vec2(place.x + width, place.y + height) / size};
}

TextureRegion TextureStore::Add(const TexturePixels& pixels) {
    TextureRegion region;
    if (FitsShared(pixels.width, pixels.height)) {
        const Place place = Allocate(pixels.levels[0].width, pixels.levels[0].height);
        region = MakeRegion(place.layer.page, {place.x + kBorder, place.y + kBorder, place.layer.index},
                            pixels.width, pixels.height);
    } else {
        const int width = pixels.levels[0].width, height = pixels.levels[0].height;
        const int page = AddPage({MakeTexture(width, height, 1, kLevels), width, height, 1});
        SwapRedAndBlue();
        region = MakeRegion(page, {0, 0, 0}, pixels.width, pixels.height);
    }
    Write(region, pixels);
    return region;
}

void TextureStore::Write(const TextureRegion& region, const TexturePixels& pixels) {
    const Page& page = pages_[static_cast<std::size_t>(region.page)];
    const int border = page.isShared ? kBorder : 0;
    const int x = static_cast<int>(std::lround(region.min.x * static_cast<float>(page.width))) - border;
    const int y = static_cast<int>(std::lround(region.min.y * static_cast<float>(page.height))) - border;
    glBindTexture(GL_TEXTURE_2D_ARRAY, page.name);
    for (int level = 0; level < kLevels; ++level) {
        const Pixels& part = pixels.levels[static_cast<std::size_t>(level)];
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, x >> level, y >> level, region.layer, part.width,
                        part.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, part.data.data());
    }
}

void TextureStore::Remove(TextureRegion& region) {
    if (region.page < 0) return;
    Page& page = pages_[static_cast<std::size_t>(region.page)];
    if (!page.isShared) {
        glDeleteTextures(1, &page.name);
        page = {};
    } else {
        const int x = static_cast<int>(std::lround(region.min.x * kSide)) - kBorder;
        const int y = static_cast<int>(std::lround(region.min.y * kSide)) - kBorder;
        Free(region.page, {x, y, region.layer});
    }
    region = {};
}

TextureRegion TextureStore::AddTarget(int width, int height) {
    return {AddPage({MakeTexture(width, height, 1, 1), width, height, 1}), 0, {0, 1}, {1, 0}};
}

int TextureStore::AddPage(Page page) {
    for (std::size_t i = 0; i < pages_.size(); ++i) {
        if (pages_[i].name) continue;
        pages_[i] = page;
        return static_cast<int>(i);
    }
    pages_.push_back(page);
    return static_cast<int>(pages_.size()) - 1;
}

void TextureStore::AddSharedPage() {
    const int layers = layers_.empty() ? kFirstLayers : kMoreLayers;
    const int page = AddPage({MakeTexture(kSide, kSide, layers, kLevels), kSide, kSide, layers, true});
    SwapRedAndBlue();
    for (int i = 0; i < layers; ++i) layers_.push_back({page, i, {{0, kSide, {{0, kSide, true}}}}});
}

TextureStore::Place TextureStore::Allocate(int width, int height) {
    // Shelves have only a few different heights, so that a free space fits the next picture.
    const int step = height <= 64 ? 8 : height <= 256 ? 32 : 64;
    const int shelfHeight = (height + step - 1) / step * step;
    const auto takeFrom = [width](const Layer& layer, Shelf& shelf) -> std::optional<Place> {
        const auto span =
            std::ranges::find_if(shelf.spans, [=](const Span& s) { return s.isFree && s.width >= width; });
        if (span == shelf.spans.end()) return {};
        const int x = span->x, rest = span->width - width;
        *span = {x, width, false};
        if (rest > 0) shelf.spans.insert(std::next(span), {x + width, rest, true});
        return Place{layer, x, shelf.y};
    };
    const auto find = [&]() -> std::optional<Place> {
        for (Layer& layer : layers_) {
            for (Shelf& shelf : layer.shelves) {
                if (shelf.height != shelfHeight || shelf.IsFree()) continue;
                if (const auto place = takeFrom(layer, shelf)) return place;
            }
        }

        // Uses the lowest free shelf that is high enough, and cuts it to size.
        Layer* layer = nullptr;
        std::size_t best = 0;
        for (Layer& other : layers_) {
            for (std::size_t i = 0; i < other.shelves.size(); ++i) {
                const Shelf& shelf = other.shelves[i];
                if (!shelf.IsFree() || shelf.height < shelfHeight) continue;
                if (layer && shelf.height >= layer->shelves[best].height) continue;
                layer = &other, best = i;
            }
        }
        if (!layer) return {};
        const auto shelf = layer->shelves.begin() + static_cast<std::ptrdiff_t>(best);
        const int y = shelf->y, rest = shelf->height - shelfHeight;
        shelf->height = shelfHeight;
        if (rest > 0) layer->shelves.insert(std::next(shelf), {y + shelfHeight, rest, {{0, kSide, true}}});
        return takeFrom(*layer, layer->shelves[best]);
    };
    if (const auto place = find()) return *place;
    // Releases pictures of closed screens before it allocates more memory.
    if (!layers_.empty()) Resources::Get().UnloadUnused();
    if (const auto place = find()) return *place;
    AddSharedPage();
    return *find();
}

void TextureStore::Free(int page, glm::ivec3 place) {
    const auto layer =
        std::ranges::find_if(layers_, [&](const Layer& l) { return l.page == page && l.index == place.z; });
    auto& shelves = layer->shelves;
    const auto shelf = std::ranges::find(shelves, place.y, &Shelf::y);
    auto& spans = shelf->spans;
    const auto span = std::ranges::find(spans, place.x, &Span::x);
    span->isFree = true;
    // Merges a free space with its free neighbours.
    const auto join = [](auto& all, auto first, auto isFree, auto size) {
        const auto second = std::next(first);
        if (second == all.end() || !isFree(*first) || !isFree(*second)) return;
        (*first).*size += (*second).*size;
        all.erase(second);
    };
    const auto joinBoth = [&](auto& all, auto freed, auto isFree, auto size) {
        join(all, freed, isFree, size);
        if (freed != all.begin()) join(all, std::prev(freed), isFree, size);
    };
    joinBoth(
        spans, span, [](const Span& s) { return s.isFree; }, &Span::width);
    joinBoth(
        shelves, shelf, [](const Shelf& s) { return s.IsFree(); }, &Shelf::height);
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
