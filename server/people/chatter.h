#pragma once

#include "server/requests.h"

// What made-up people do in the chats that a player reads. Each function is one act, and false when there was
// nothing to do.
namespace server {

struct World;

// In the chat of everybody, whoever is there.
bool TalkToEverybody(World& world);
bool ChallengeEverybody(World& world);

// Answers the player's last entry in any chat.
bool AnswerPlayer(World& world, Uid player);
bool TakePlayersChallenge(World& world, Uid player);

// In one of the player's squads.
bool TalkInSquad(World& world, Uid player);
bool QuoteInSquad(World& world, Uid player);
bool ChallengeInSquad(World& world, Uid player);
bool ShareGameInSquad(World& world, Uid player);
bool OfferGameInSquad(World& world, Uid player);

// Members join the practice games that nobody else has joined.
void JoinLonelyGames(World& world);

}  // namespace server
