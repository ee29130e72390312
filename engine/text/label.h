#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/graphic.h"
#include "engine/render/theme.h"
#include "engine/text/text_layout.h"

namespace engine {

class Sprite;

// Text in the object's rectangle. It is plain by default; texts from players must be plain, or be passed to
// EscapeMarkup. Rich text supports <b>, <color=red>, <color=#RRGGBB>, <color=#RRGGBBAA> and <sprite=N>, a
// picture of the label's sheet. Unknown tags are shown as text.
class Label : public Graphic {
public:
    static constexpr bool kNeedsRect = true;

    Label();

    const std::string& Text() const { return text_; }
    void SetText(std::string text);
    void SetRich(bool rich);
    void SetFontSize(float size);
    void SetWrap(bool wrap);

    // Correct immediately after any change, even if the label was never shown. A width below 0 means no
    // limit.
    Vec2 Measure(const std::string& text, float width = -1) const;
    float PreferredWidth() const { return Measure(text_).x; }
    float PreferredHeight() const;  // for the current width
    Vec2 PreferredSize(float width) const override { return Measure(text_, width); }

    // The number of visible characters from the beginning, without tags; below 0 all are visible.
    void SetVisibleCharacters(int count);
    int CharacterCount() const;

    // For input fields, in the label's coordinates: the caret before a byte of the text, and the byte nearest
    // to a point.
    Area CaretAt(int index) const;
    std::vector<Area> AreasOf(int from, int to) const;  // of a selection between two bytes
    int IndexAt(Vec2 local) const;

    void CopyFrom(const Component& source) override;

protected:
    void Draw(Mesh& mesh) override;

private:
    explicit Label(const TextStyle& style);
    std::shared_ptr<const TextLayout> Layout() const;
    Vec2 UpperLeft(const TextLayout& layout) const;

    std::string text_ = Value("text", std::string());
    std::string sheet_ = Value("sheet", std::string());    // path of the pictures for <sprite=N>
    std::vector<std::shared_ptr<const Sprite>> pictures_;  // of the sheet; keeps the visible ones in memory
    TextFont font_;
    VerticalAlign verticalAlign_ = Value("verticalAlign", VerticalAlign::Middle);
    int visible_ = -1;
    float drawnScale_ = 0;
    float seenScale_ = 0;
};

}  // namespace engine
