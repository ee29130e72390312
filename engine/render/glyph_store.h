#pragma once

#include "engine/render/texture.h"

typedef struct _PangoFont PangoFont;

namespace engine {

// A letter in the glyph cache. It is rasterised once for each size in which it appears.
struct GlyphPicture {
    TextureRegion region;
    Vec2 min{0, 0};          // the lower left corner, relative to the pen on the baseline, in pixels
    Vec2 size{0, 0};         // in pixels
    bool isColored = false;  // has its own colours, like emoji
};

// `scale` is the number of pixels per unit. `quarter` is the pen's subpixel position, in quarters of a pixel.
const GlyphPicture& GetGlyph(PangoFont* font, unsigned index, float scale, int quarter);

// Empties the cache once it is very large. Returns whether it did: all glyphs on the screen must then be
// drawn again.
bool TidyGlyphs();

}  // namespace engine
