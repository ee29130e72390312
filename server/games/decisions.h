#pragma once

#include <optional>
#include <string>

#include "server/games/games.h"
#include "server/games/opening_book.h"
#include "server/games/thinking.h"

// What simulated players decide at the board. These functions search the game tree, so they run on worker
// threads, and touch nothing that is shared.
namespace server {

struct Turn {
    bool resigns = false;
    std::string move;  // in SAN, unless the player resigns
    bool takesQueen = false;
    bool offersDraw = false;
    bool isBlunder = false;  // which the player notices at once
};
Turn DecideTurn(const protodata::GameInfoData& game, const OpeningBook& book, std::mt19937& random,
                const Thinking::Limits& limits);

// Whether the player takes the draw that the other side offers.
bool TakesDraw(const protodata::GameInfoData& game, Uid player, const Thinking::Limits& limits);

}  // namespace server
