#pragma once

#include <filesystem>
#include <vector>

#include "tools/artist/recipe.h"

namespace artist {

// Saves all pictures side by side with their names, on the client's background colours.
void SaveContactSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                      const std::vector<std::filesystem::path>& files);

// Saves all single pictures on the squares of a board, in their size on a screen.
void SaveBoardSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                    const std::vector<std::filesystem::path>& files, int square);

}  // namespace artist
