#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Matchmaking, and the start of the games that result from it.

// Returns whether the player is searching for an opponent for a daily game.
bool SearchesDaily(World& world, Uid player);
// Starts a game against the boss of the player's tier. The boss waits for the player's first move.
void StartBossGame(World& world, Uid player);

// Answers requests to search for opponents, and finds them.
void AnswerMatchmaking(World& world);

}  // namespace server
