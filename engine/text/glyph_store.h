#pragma once

#include "engine/render/texture.h"

typedef struct _PangoFont PangoFont;

namespace engine {

// Pictures of letters, drawn once for each size in which they are seen.
struct GlyphPicture {
    TextureRegion region;
    Vec2 min{0, 0};          // from the pen's place on the baseline to the lower left corner, in pixels, y up
    Vec2 size{0, 0};         // in pixels
    bool isColored = false;  // brings its own colours, as emoji do
};

// `scale` is pixels per unit. The pen may stand at a quarter of a pixel: 0 to 3.
const GlyphPicture& GetGlyph(PangoFont* font, unsigned index, float scale, int quarter);

// Drops all pictures once there are very many. Answers whether it did; whoever shows some must draw them
// anew.
bool TidyGlyphs();

}  // namespace engine
