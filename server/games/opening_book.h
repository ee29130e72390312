#pragma once

#include <nlohmann/json.hpp>
#include <random>
#include <vector>

#include "chess/rules/board_logic.h"

namespace server {

class OpeningBook {
public:
    // Reads rows of movetext.
    explicit OpeningBook(const nlohmann::json& rows);

    // Returns the next move of an opening that matches the game so far, or the invalid move.
    braxel::Move Next(const braxel::BoardLogic& board, std::mt19937& random) const;

private:
    std::vector<std::vector<braxel::Move>> openings_;
};

}  // namespace server
