#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Adds running and finished games, some of them saved and pinned, for developers and tests.
void AddSampleGames(World& world, Uid player);

// Adds a game that the players have finished in the last two months. It can be shown in the first one's
// profile.
void AddPast(World& world, Uid player, Uid other, bool shown);

// Gives simulated players a history of games.
void GivePastGames(World& world);

}  // namespace server
