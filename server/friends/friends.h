#pragma once

#include <vector>

#include "protocol/account.pb.h"
#include "protocol/chess.pb.h"
#include "server/requests.h"

// Friendships, and the requests that lead to them.
namespace server {

struct World;

Error AskToBeFriends(World& world, Uid asker, Uid asked);
Error AnswerFriendRequest(World& world, Uid asked, Uid asker, bool agree);
// Makes two players friends without a request, for example by a link.
Error Befriend(World& world, Uid player, Uid other);
// Notifies the player that the other has accepted or declined.
void TellAnswer(World& world, Uid player, Uid other, bool agree);

protodata::FriendData DescribeFriend(World& world, Uid player, Uid other);
// Sends the player the friend's current record.
void TellFriend(World& world, Uid player, Uid other);
// Counts a finished game between two friends, or between a player and the bot.
void CountFriendGame(World& world, const protodata::GameInfoData& game);

// Answers requests about friends, and notifies players when their friends come and go.
void AnswerFriends(World& world);

}  // namespace server
