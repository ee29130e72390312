#pragma once

#include <vector>

#include "engine/render/pixels.h"
#include "engine/render/texture.h"

namespace engine {

// Pictures in graphics memory. Most share one texture of several layers, so that they are drawn in one call;
// a picture too large for that gets a texture of its own.
class TextureStore {
public:
    static TextureStore& Get();

    // Where pictures can be kept only from when the window exists.
    TextureRegion Add(const Pixels& pixels);
    void Write(const TextureRegion& region, const Pixels& pixels);
    void Remove(TextureRegion& region);

    // A texture that is drawn into; its picture stands upside down for a reader of its rows.
    TextureRegion AddTarget(int width, int height);

    // OpenGL's name of a page. The shared page gets another one when it grows.
    unsigned Name(int page) const { return pages_[static_cast<std::size_t>(page)].name; }
    std::size_t Bytes() const;

private:
    struct Page {
        unsigned name = 0;
        int width = 0, height = 0, layers = 0;
    };
    struct Span {
        int x, width;
        bool isFree;
    };
    struct Shelf {
        int layer, y, height;
        std::vector<Span> spans;
    };

    TextureStore();
    int AddPage(Page page);
    void Grow();
    glm::ivec3 Allocate(int width, int height);  // x, y, layer
    TextureRegion MakeRegion(int page, glm::ivec3 place, int width, int height) const;

    std::vector<Page> pages_;  // the first one is shared
    std::vector<Shelf> shelves_;
    std::vector<int> filled_;  // height used of each shared layer
};

}  // namespace engine
