#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// Escapes a text, so that it is shown as written inside a rich text, whatever tags it contains.
std::string EscapeMarkup(std::string_view text);

// A rich text without its tags, and the information from the tags.
struct Markup {
    struct Span {
        std::size_t start, end;  // bytes of `text`
        bool bold = false;
        std::optional<Color> color;
    };
    struct Glyph {
        std::size_t at;  // the position of its placeholder character
        int index;       // in the label's sheet
    };

    static Markup Parse(std::string_view rich);

    std::string text;
    std::vector<Span> spans;  // in order; inner tags are already applied
    std::vector<Glyph> glyphs;
};

}  // namespace engine
