#pragma once

#include <memory>
#include <string>

#include "engine/render/graphic.h"
#include "engine/render/sprite.h"
#include "engine/text/text_layout.h"

namespace engine {

// Text in the object's rectangle. Plain unless `rich` is set: what players wrote is shown plain, or passes
// EscapeMarkup. Rich text knows <b>, <color=red>, <color=#RRGGBB>, <color=#RRGGBBAA> and <sprite=N>, a glyph
// of the label's sheet; unknown tags show as written.
class Label : public Graphic {
public:
    Label();

    const std::string& Text() const { return text_; }
    void SetText(std::string text);
    bool IsRich() const { return font_.rich; }
    void SetRich(bool rich);
    float FontSize() const { return font_.size; }
    void SetFontSize(float size);
    void SetAlign(TextAlign align);
    void SetWrap(bool wrap);

    // Right at once after any change, also on a label that was never shown. A width below 0 is no limit.
    Vec2 Measure(const std::string& text, float width = -1) const;
    float PreferredWidth() const { return Measure(text_).x; }
    float PreferredHeight() const;  // at the present width
    Vec2 PreferredSize(float width) const override { return Measure(text_, font_.wrap ? width : -1); }

    // How many characters show from the beginning, tags not counted; below 0 all.
    int VisibleCharacters() const { return visible_; }
    void SetVisibleCharacters(int count);
    int CharacterCount() const;

    // For input fields: the caret before the byte at `index`, and the byte nearest to a place, in own
    // coordinates.
    Area CaretAt(int index) const;
    int IndexAt(Vec2 local) const;

protected:
    void Draw(Mesh& mesh) override;

private:
    void Change();
    const TextLayout& Layout() const;
    Vec2 Origin(const TextLayout& layout) const;

    std::string text_;
    TextFont font_;
    TextAlign align_;
    VerticalAlign verticalAlign_;
    mutable std::shared_ptr<const TextLayout> layout_;
    mutable float layoutWidth_ = -1;
    int visible_ = -1;
};

}  // namespace engine
