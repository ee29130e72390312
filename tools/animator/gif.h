#pragma once
#include <filesystem>
#include <vector>

#include "tools/artist/surface.h"

namespace animator {

// Writes a looping GIF. All frames must have the same size, and pixels must be fully opaque or fully
// transparent.
void WriteGif(const std::filesystem::path& file, const std::vector<artist::Surface>& frames,
              int hundredthsPerFrame);

}  // namespace animator
