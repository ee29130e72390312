#pragma once

#include "server/requests.h"

// What simulated players do in the chats of a player. Each function is one act, and returns false if there
// was nothing to do.
namespace server {

struct World;

// Writes in the global chat, even if no player is there.
bool TalkToEverybody(World& world);
bool ChallengeEverybody(World& world);

// Writes an answer to the player's last entry in any chat.
bool AnswerPlayer(World& world, Uid player);
bool TakePlayersChallenge(World& world, Uid player);

// Writes in one of the player's squads.
bool TalkInSquad(World& world, Uid player);
bool QuoteInSquad(World& world, Uid player);
bool ChallengeInSquad(World& world, Uid player);
bool ShareGameInSquad(World& world, Uid player);
bool OfferGameInSquad(World& world, Uid player);
// The same also in squads whose real members talk to each other, since only simulated players can offer
// games.
bool OfferGameToFriends(World& world, Uid player);

// Makes members join practice games that nobody else has joined, and removes those that have expired.
void JoinLonelyGames(World& world);

}  // namespace server
