#include "engine/text/label.h"

#include <cmath>

#include "engine/render/glyph_store.h"
#include "engine/render/sprite.h"
#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {
namespace {

// In pixels. Larger letters are enlarged with soft edges, so that pictures don't get huge.
constexpr float kMaxLetterSize = 500;

}  // namespace

REGISTER_COMPONENT(Label);

Label::Label() : Label(Theme::Get().GetStyle(Value("style", std::string("body")))) {}

Label::Label(const TextStyle& style) {
    font_.size = Value("fontSize", style.size);
    font_.weight = Value("weight", style.weight);
    font_.lineHeight = Value("lineHeight", style.lineHeight);
    font_.align = Value("align", TextAlign::Left);
    font_.rich = Value("rich", false);
    font_.wrap = Value("wrap", true);
    font_.ellipsis = Value("ellipsis", false);
    font_.tabular = Value("tabular", false);  // for counters and clocks
    SetColor(Value("color", style.color));
}

void Label::SetText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    MarkResized();
}

void Label::SetRich(bool rich) {
    if (rich == font_.rich) return;
    font_.rich = rich;
    MarkResized();
}

void Label::SetFontSize(float size) {
    if (size == font_.size) return;
    font_.size = size;
    MarkResized();
}

void Label::SetWrap(bool wrap) {
    if (wrap == font_.wrap) return;
    font_.wrap = wrap;
    MarkResized();
}

void Label::CopyFrom(const Component& source) {
    Graphic::CopyFrom(source);
    const auto& original = static_cast<const Label&>(source);
    text_ = original.text_;
    sheet_ = original.sheet_;
    font_ = original.font_;
    verticalAlign_ = original.verticalAlign_;
    visible_ = original.visible_;
}

Vec2 Label::Measure(const std::string& text, float width) const {
    if (text.empty()) return {0, 0};
    return TextLayout::Get(font_, text, width)->Size();
}

float Label::PreferredHeight() const {
    return Measure(text_, GetRect().Size().x).y;
}

std::shared_ptr<const TextLayout> Label::Layout() const {
    return TextLayout::Get(font_, text_, GetRect().Size().x);
}

int Label::CharacterCount() const {
    return TextLayout::Get(font_, text_, -1)->CharacterCount();
}

void Label::SetVisibleCharacters(int count) {
    if (count == visible_) return;
    visible_ = count;
    MarkChanged();
}

Vec2 Label::UpperLeft(const TextLayout& layout) const {
    const Area area = GetRect().GetArea();
    const Vec2 spare = area.Size() - layout.Size();
    constexpr float shares[] = {0, 0.5f, 1};
    return {area.x + spare.x * shares[static_cast<int>(font_.align)],
            area.y + area.height - spare.y * shares[static_cast<int>(verticalAlign_)]};
}

Area Label::CaretAt(int index) const {
    const auto layout = Layout();
    const Area caret = layout->CaretAt(index);
    const Vec2 corner = UpperLeft(*layout);
    return {corner.x + caret.x, corner.y - caret.y - caret.height, caret.width, caret.height};
}

std::vector<Area> Label::AreasOf(int from, int to) const {
    if (from == to) return {};
    const auto layout = Layout();
    const Vec2 corner = UpperLeft(*layout);
    std::vector<Area> areas = layout->AreasOf(from, to);
    for (Area& area : areas)
        area = {corner.x + area.x, corner.y - area.y - area.height, area.width, area.height};
    return areas;
}

int Label::IndexAt(Vec2 local) const {
    const auto layout = Layout();
    return layout->ByteAt((local - UpperLeft(*layout)) * Vec2(1, -1));
}

void Label::Draw(Mesh& mesh) {
    if (text_.empty()) return;
    const float scale = std::min(mesh.PixelsPerUnit(), kMaxLetterSize / font_.size);
    if (scale * font_.size < 1) return;
    // While a label grows or shrinks, its existing letters are stretched. Sharp ones are drawn once the size
    // is stable.
    if (scale == seenScale_ || drawnScale_ < scale / 3 || drawnScale_ > scale * 3) drawnScale_ = scale;
    seenScale_ = scale;
    if (drawnScale_ != scale) MarkChanged();
    const bool exact = mesh.IsUpright() && drawnScale_ == mesh.PixelsPerUnit();

    const auto layout = Layout();
    const Vec2 corner = UpperLeft(*layout);
    for (const TextLayout::Glyph& glyph : layout->Glyphs()) {
        if (visible_ >= 0 && glyph.character >= visible_) continue;
        const Vec2 pen = corner + glyph.origin * Vec2(1, -1);
        Color color = glyph.color;
        if (color.a < 0)
            color = GetColor();
        else
            color.a *= Alpha();
        if (!glyph.font) {
            if (pictures_.empty()) pictures_ = Resources::Get().LoadAll<Sprite>(sheet_);
            if (glyph.index >= pictures_.size()) continue;
            const float side = font_.size;
            mesh.AddArea(pictures_[glyph.index]->Region(side * scale), {pen.x, pen.y - side / 5, side, side},
                         {1, 1, 1, color.a});
            continue;
        }
        Vec2 at = mesh.ToPixels(pen);
        const int quarters = exact ? static_cast<int>(std::lround(at.x * 4)) : 0;
        const GlyphPicture& picture =
            GetGlyph(glyph.font, glyph.index, drawnScale_ * layout->GlyphScale(), quarters & 3);
        if (picture.region.page < 0) continue;
        if (picture.isColored) color = {1, 1, 1, color.a};
        Vec2 min = pen + picture.min / drawnScale_;
        if (exact) {
            at = {static_cast<float>(quarters >> 2), std::round(at.y)};
            min = mesh.ToLocal(at + picture.min);
        }
        const Vec2 size = picture.size / drawnScale_;
        mesh.AddArea(picture.region, {min.x, min.y, size.x, size.y}, color);
    }
}

}  // namespace engine
