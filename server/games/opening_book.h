#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <random>
#include <string>
#include <vector>

#include "chess/rules/board_logic.h"

namespace server {

// The first moves of games between people. Simulated players choose each of them as often as people do, and
// leave the book as often, too.
class OpeningBook {
public:
    // Reads rows with the first moves of games, in SAN, and the number of games that began with them.
    explicit OpeningBook(const nlohmann::json& rows);

    // Returns the next move, or the invalid move if the player leaves the book.
    braxel::Move Next(const braxel::BoardLogic& board, std::mt19937& random) const;

private:
    struct Continuation {
        std::string move;
        int games;
    };
    struct Beginning {
        int games = 0;
        std::vector<Continuation> continuations;
    };
    std::map<std::string, Beginning> beginnings_;  // by their moves
    std::size_t maxPlies_ = 0;
};

}  // namespace server
