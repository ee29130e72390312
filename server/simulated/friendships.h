#pragma once

#include "server/requests.h"

// How simulated players become friends of others.
namespace server {

struct World;

// An act: the opponent of a live game that has just ended sends a friend request. Returns false if there was
// none.
bool AskAfterGame(World& world, Uid player);

// Answers requests of players, whether they are online or not.
void AnswerFriendRequests(World& world);
// Makes a simulated player follow the first friend link and the first squad link that a player creates each
// day. So players can try out invitations alone.
void FollowLinks(World& world);

}  // namespace server
