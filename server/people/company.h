#pragma once

#include "server/requests.h"

// Acts of made-up players towards a player, as friends, squad mates or strangers. Each function returns false
// if there was nothing to do.
namespace server {

struct World;

// A friend whom the player does not play begins a turn game, or asks for one.
bool StartGame(World& world, Uid player);
bool NeedGame(World& world, Uid player);
// Starts a game between the player and the boss of their tier, once they have solved its first stage. This
// happens once per tier.
bool ChallengeAsBoss(World& world, Uid player);
// The opponent of a live game that has just ended would like to be a friend.
bool AskAfterGame(World& world, Uid player);

// Somebody leaves an emote on one of the player's saved games.
bool VisitGames(World& world, Uid player);

bool InvitePlayer(World& world, Uid player);
bool JoinPlayersSquad(World& world, Uid player);

bool PostTrade(World& world, Uid player);
bool GiveForPlayersTrade(World& world, Uid player);
bool WithdrawOldTrade(World& world, Uid player);

bool RenewMotto(World& world, Uid player);
// The squad that is known for it breaks up.
bool BreakUp(World& world, Uid player);
bool RemoveSilentMember(World& world, Uid player);

// Answers requests of players, whether they are online or not.
void AnswerFriendRequests(World& world);
void AnswerInvitations(World& world);
// So that there is somebody to try a link with: the first of a day finds a made-up newcomer, and stays good
// for whom it was made.
void FollowLinks(World& world);

}  // namespace server
