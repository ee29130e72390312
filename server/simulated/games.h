#pragma once

#include "server/requests.h"

// Games that simulated players start with a player, and their visits to saved games. Each function is one
// act, and returns false if there was nothing to do.
namespace server {

struct World;

// A friend without a game against the player starts a turn game, or asks for one.
bool StartGame(World& world, Uid player);
bool NeedGame(World& world, Uid player);
// Starts a game between the player and the boss of their tier, once they have solved its first stage. This
// happens once per tier.
bool ChallengeAsBoss(World& world, Uid player);
// Somebody leaves an emote on one of the player's saved games.
bool VisitGames(World& world, Uid player);

}  // namespace server
