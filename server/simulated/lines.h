#pragma once

#include <string>
#include <vector>

#include "protocol/chat.pb.h"
#include "server/requests.h"

// The texts that simulated players write, from server/lines.json. `chats` are those that the reader sees,
// beginning with the one to write in: nobody writes what can still be read there, except for answers. An
// empty result means that nothing fits.
namespace server {

struct World;

std::string SmallTalk(World& world, const std::vector<Uid>& chats);

std::string AnswerTo(World& world, const std::vector<Uid>& chats, const std::string& text);
// Returns whether a player has just written something that is or may be sad or serious, so that nobody should
// chat or joke.
bool NeedsQuiet(World& world, Uid chat);

// Returns a text for an answer that quotes the entry.
std::string CommentOn(World& world, const std::vector<Uid>& chats, const protodata::SquadMessageData& quoted);

std::string AnyMotto(World& world);

}  // namespace server
