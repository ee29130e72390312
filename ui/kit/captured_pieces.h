#pragma once

#include <vector>

#include "engine/render/image.h"

namespace braxel {

// Fills a row with small pictures of pieces, which are copies of `piece`. Hides the row if there are none.
void ShowCapturedPieces(engine::Object& line, const engine::Image& piece, const std::vector<int>& pieces);

}  // namespace braxel
