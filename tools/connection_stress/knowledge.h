#pragma once

#include <fmt/ranges.h>

#include <cstdint>
#include <cstdlib>
#include <string>
#include <vector>

// The state of a game, as one side knows it.
struct Knowledge {
    std::vector<std::string> moves;
    std::int64_t white = 0, black = 0;  // seconds on the clocks
    std::string rest;                   // see RestOf

    // Clocks may differ by a second, since they are read in whole seconds at different times.
    bool Agrees(const Knowledge& other) const {
        return moves == other.moves && rest == other.rest && std::abs(white - other.white) <= 1 &&
               std::abs(black - other.black) <= 1;
    }
    std::string Text() const {
        return fmt::format("{} ({} s : {} s, {})", fmt::join(moves, " "), white, black, rest);
    }
};

// Returns the time control and the open offers and requests as one word, which is the same for the client's
// record and the server's.
inline std::string RestOf(int control, bool whiteDraw, bool blackDraw, bool whiteBack, bool blackBack,
                          std::int64_t asker, int askedControl) {
    return fmt::format("{}{}{}{}{}/{}:{}", control, whiteDraw ? "D" : "", blackDraw ? "d" : "",
                       whiteBack ? "B" : "", blackBack ? "b" : "", asker, askedControl);
}
