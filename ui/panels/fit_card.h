#pragma once

#include "engine/scene/rect.h"

namespace braxel {

// Reduces the height of a card if its scrolled content doesn't fill it, also after the window was resized.
void FitCard(engine::Rect& card, const engine::Rect& content);

}  // namespace braxel
