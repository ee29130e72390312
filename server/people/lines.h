#pragma once

#include <string>

#include "protocol/chat.pb.h"
#include "server/requests.h"

// What made-up people write. They avoid lines that still stand in the chat.
namespace server {

struct World;

std::string SmallTalk(World& world, Uid chat);
std::string AnswerTo(World& world, Uid chat, const std::string& text, const std::string& name);
// For below the quoted entry.
std::string CommentOn(World& world, Uid chat, const protodata::SquadMessageData& quoted);
std::string AnyMotto(World& world);

}  // namespace server
