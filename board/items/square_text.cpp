#include "board/items/square_text.h"

#include <stdexcept>
#include <string>

namespace braxel {

Coord SquareFromText(std::string_view text) {
    if (text.size() != 2 || text[0] < 'a' || text[0] > 'h' || text[1] < '1' || text[1] > '8') {
        throw std::invalid_argument("not a square: \"" + std::string(text) + "\"");
    }
    return {text[0] - 'a', text[1] - '1'};
}

std::pair<Coord, Coord> SquarePairFromText(std::string_view text) {
    if (text.size() != 4) throw std::invalid_argument("not two squares: \"" + std::string(text) + "\"");
    return {SquareFromText(text.substr(0, 2)), SquareFromText(text.substr(2))};
}

}  // namespace braxel
