#pragma once

#include <string>

#include "protocol/chat.pb.h"
#include "server/requests.h"

// The texts that made-up players write. They avoid lines that are still in the chat.
namespace server {

struct World;

std::string SmallTalk(World& world, Uid chat);
std::string AnswerTo(World& world, Uid chat, const std::string& text, const std::string& name);
// Returns a text for an answer that quotes the entry.
std::string CommentOn(World& world, Uid chat, const protodata::SquadMessageData& quoted);
std::string AnyMotto(World& world);

}  // namespace server
