#pragma once

#include "engine/scene/rect.h"

namespace braxel {

// Lowers a card whose scrolled content doesn't fill it.
void FitCard(engine::Rect& card, const engine::Rect& content);

}  // namespace braxel
