#include "ui/panels/fit_card.h"

#include <algorithm>

#include "engine/app/screen.h"
#include "engine/scene/object.h"

namespace braxel {

void FitCard(engine::Rect& card, const engine::Rect& content) {
    const auto fit = [&card, &content, room = card.SizeDelta()] {
        card.SetSizeDelta(room);
        const float height = card.Size().y;
        const float around = height - content.GetObject().Parent()->GetRect().Size().y;
        card.SetHeight(std::min(height, around + content.Size().y));
    };
    fit();
    engine::Screen::Get().onResized.Add(&card, fit);
}

}  // namespace braxel
