#include "engine/render/bar.h"

#include "engine/scene/component_types.h"
#include "engine/scene/rect.h"

namespace engine {

REGISTER_COMPONENT(Bar);

void Bar::SetLevel(float level) {
    level_ = level > 0 ? std::min(level, 1.f) : 0;  // also for what is no number
    if (fill_->Mode() == ImageMode::FilledHorizontal || fill_->Mode() == ImageMode::FilledVertical ||
        fill_->Mode() == ImageMode::FilledRadial) {
        fill_->SetFill(level_);
        return;
    }
    // A stretched image keeps its round ends at every level.
    Rect& rect = fill_->GetRect();
    const Vec2 offsetMin = rect.OffsetMin(), offsetMax = rect.OffsetMax();
    rect.SetAnchors({0, rect.AnchorMin().y}, {level_, rect.AnchorMax().y});
    rect.SetOffsets(offsetMin, offsetMax);
    fill_->SetEnabled(level_ > 0);
}

}  // namespace engine
