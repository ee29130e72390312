#pragma once

#include "protocol/chat.pb.h"
#include "server/requests.h"

// Rock, paper, scissors in the chats.
namespace server {

struct World;

// Posts a new challenge in the chat. Returns kOk if it was possible.
Error Challenge(World& world, Uid player, Uid chat, protodata::HandType hand);
Error AnswerChallenge(World& world, Uid player, Uid chat, std::int64_t entry, protodata::HandType hand);

inline bool IsOpenChallenge(const protodata::SquadMessageData& entry) {
    return entry.messagetype() == protodata::FINGER_GUESSING_GAME_MESSAGE &&
           entry.fingerguessinggamemessage().replyplayerid() == 0;
}

// Answers challenges of clients.
void AnswerHands(World& world);

}  // namespace server
