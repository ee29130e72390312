#pragma once

#include <string_view>
#include <utility>

#include "chess/rules/coord.h"

namespace braxel {

// What lessons write: "e4", and "e2e4" for an arrow. Both throw, with the text, for anything else.
Coord SquareFromText(std::string_view text);
std::pair<Coord, Coord> SquarePairFromText(std::string_view text);

}  // namespace braxel
