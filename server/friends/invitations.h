#pragma once

#include "server/requests.h"

// Invitations by link, and their rewards.
namespace server {

struct World;

// Makes the player a friend of the link's creator.
Error FollowInvitation(World& world, Uid player, Uid maker);
// Whether the invited player has ever followed a link of this one.
bool HasInvited(World& world, Uid player, Uid invited);

// Answers requests about invitations and their rewards.
void AnswerFriendInvitations(World& world);

}  // namespace server
