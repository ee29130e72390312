#pragma once

#include "server/world/games.h"

// The simulated players at the board.
namespace server {

struct World;

// Lets a simulated opponent, or the bot, answer an open offer or request.
void LetConsider(World& world, const protodata::GameInfoData& game, Uid simulated);
// Lets the opponent answer an emote.
void LetSeeEmote(World& world, const protodata::GameInfoData& game, Uid simulated);

// Makes the moves of simulated players when they have thought long enough.
void PlaySimulatedPlayers(World& world);

}  // namespace server
