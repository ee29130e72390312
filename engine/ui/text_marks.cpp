#include "engine/ui/text_marks.h"

#include <utility>

#include "engine/render/sprite.h"
#include "engine/scene/component_types.h"

namespace engine {

void TextMarks::Show(std::vector<Area> selected, Area caret, bool caretVisible) {
    if (selected == selected_ && caret == caret_ && caretVisible == caretVisible_) return;
    selected_ = std::move(selected);
    caret_ = caret;
    caretVisible_ = caretVisible;
    MarkChanged();
}

void TextMarks::Draw(Mesh& mesh) {
    const TextureRegion& white = Sprite::White()->Region(1);
    const Color color = GetColor();
    for (const Area& area : selected_)
        mesh.AddArea(white, area, {color.r, color.g, color.b, color.a * 0.35f});
    if (caretVisible_) mesh.AddArea(white, caret_, color);
}

REGISTER_COMPONENT(TextMarks);

}  // namespace engine
