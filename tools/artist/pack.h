#pragma once

#include <filesystem>
#include <vector>

#include "tools/artist/recipe.h"

namespace artist {

// Brings the pack's pictures up to date: copies those that changed and removes those that no recipe makes
// now.
void FillPack(const std::filesystem::path& pack, const std::vector<Picture>& pictures,
              const std::vector<std::filesystem::path>& files);

}  // namespace artist
