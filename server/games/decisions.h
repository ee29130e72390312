#pragma once

#include <optional>
#include <string>

#include "server/games/opening_book.h"
#include "server/games/thinking.h"
#include "server/world/games.h"

// What simulated players decide at the board. These functions search the game tree, so they run on worker
// threads, and touch nothing that is shared.
namespace server {

struct Turn {
    bool resigns = false;
    bool takesDraw = false;
    std::string move;  // in SAN, unless the player ends the game
    bool takesQueen = false;
    bool offersDraw = false;
    bool isBlunder = false;  // the player notices the mistake immediately
};
Turn DecideTurn(const protodata::GameInfoData& game, const OpeningBook& book, std::mt19937& random,
                const Thinking::Limits& limits);
// Makes any legal move, without a search. For the case that DecideTurn fails.
Turn AnyTurn(const protodata::GameInfoData& game, std::mt19937& random);

// Returns whether the opponent has offered a draw.
inline bool IsOfferedDraw(const protodata::GameInfoData& game, Uid player) {
    return IsWhite(game, player) ? game.blackdraw() : game.whitedraw();
}
// Returns whether the player would accept a draw in this position.
bool TakesDraw(const protodata::GameInfoData& game, Uid player, const Thinking::Limits& limits);

}  // namespace server
