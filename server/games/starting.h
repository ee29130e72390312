#pragma once

#include "server/world/games.h"

namespace server {

struct World;

// Returns whether the player can have another turn game.
bool HasRoom(World& world, Uid player);
// Starts a turn game and notifies the other player. Simulated players can invite as well.
protodata::GameInfoData StartTurnGame(World& world, Uid inviter, Uid other);
// Notifies the inviter's opponent, now or at the next login.
void TellOfGame(World& world, const protodata::GameInfoData& game, Uid inviter);

// Answers requests to start a turn game, and to decline one.
void AnswerStarting(World& world);
// Gives new players their first games.
void GiveFirstGames(World& world);

}  // namespace server
