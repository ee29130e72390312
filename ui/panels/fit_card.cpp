#include "ui/panels/fit_card.h"

#include <algorithm>

#include "engine/scene/object.h"

namespace braxel {

void FitCard(engine::Rect& card, const engine::Rect& content) {
    const float height = card.Size().y;
    const float around = height - content.GetObject().Parent()->GetRect().Size().y;
    card.SetHeight(std::min(height, around + content.Size().y));
}

}  // namespace braxel
