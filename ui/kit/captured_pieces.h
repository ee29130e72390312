#pragma once

#include <vector>

#include "engine/render/image.h"

namespace braxel {

// Fills a line with small pictures of pieces, each a copy of `piece`. Without any the line is hidden.
void ShowCapturedPieces(engine::Object& line, const engine::Image& piece, const std::vector<int>& pieces);

}  // namespace braxel
