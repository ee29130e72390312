#pragma once

#include <string>

namespace artist {

// Replaces every "glyph:..." reference of an SVG by the emoji's picture, a square data URI.
std::string EmbedGlyphs(const std::string& svg);

}  // namespace artist
