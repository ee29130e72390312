#pragma once
#include <filesystem>
#include <vector>

#include "tools/artist/surface.h"

namespace animator {

// Writes frames of one size as an endless GIF. Their pixels must be opaque or clear.
void WriteGif(const std::filesystem::path& file, const std::vector<artist::Surface>& frames,
              int hundredthsPerFrame);

}  // namespace animator
