#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

class Sprite;

enum class TextAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };
void FromText(std::string_view text, TextAlign& align);
void FromText(std::string_view text, VerticalAlign& align);

// Everything besides text and width that decides how text is set.
struct TextFont {
    float size = 40;
    int weight = 500;
    float lineHeight = 1.2f;  // of the size
    bool rich = false;
    bool wrap = true;
    bool ellipsis = false;  // cuts what does not fit into one line
    TextAlign align = TextAlign::Left;
    std::string sheet;  // path of the sprites that <sprite=N> shows

    bool operator==(const TextFont&) const = default;
};

// Text set in lines, in units with y up and the origin at the upper left corner. Layouts are cached by font,
// text and width.
class TextLayout {
public:
    static std::shared_ptr<const TextLayout> Get(const TextFont& font, const std::string& text, float width);
    ~TextLayout();

    Vec2 Size() const { return size_; }
    int CharacterCount() const { return characters_; }
    Area CaretAt(int index) const;
    int IndexAt(Vec2 place) const;

    struct Set;  // glyphs in their places, for drawing
    const Set& Glyphs() const { return *set_; }

private:
    TextLayout(const TextFont& font, const std::string& text, float width);

    std::unique_ptr<Set> set_;
    Vec2 size_{0, 0};
    int characters_ = 0;
};

}  // namespace engine
