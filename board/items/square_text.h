#pragma once

#include <string_view>
#include <utility>

#include "chess/rules/coord.h"

namespace braxel {

// Parse the squares and arrows of lessons, such as "e4" and "e2e4". For anything else they throw an error
// that contains the text.
Coord SquareFromText(std::string_view text);
std::pair<Coord, Coord> SquarePairFromText(std::string_view text);

}  // namespace braxel
