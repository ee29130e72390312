#include "ui/kit/tint_while_shown.h"

#include "engine/scene/component_types.h"

namespace braxel {

REGISTER_COMPONENT(TintWhileShown);

void TintWhileShown::Tint(engine::Color color) {
    for (const auto& part : parts_) {
        if (part) part->SetColor(color);
    }
}

}  // namespace braxel
