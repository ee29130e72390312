#pragma once

#include <filesystem>
#include <vector>

#include "tools/artist/recipe.h"

namespace artist {

// All pictures side by side with their names, on the colours on which the client shows them.
void SaveContactSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                      const std::vector<std::filesystem::path>& files);

// All pictures that are no sheets on the squares of a board, in the size that they have there on a screen.
void SaveBoardSheet(const std::filesystem::path& png, const std::vector<Picture>& pictures,
                    const std::vector<std::filesystem::path>& files, int square);

}  // namespace artist
