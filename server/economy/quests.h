#pragma once

#include <string>

#include "protocol/constant.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// The column "type" of "Quest" for games of a kind; empty for those that no quest is about.
const char* QuestTypeOf(protodata::GameType type);

// Advances the player's quests that match the columns "type" and "condition" of "Quest".
void CountForQuests(World& world, Uid uid, const std::string& type, const std::string& condition);

// Completes all quests that the player has.
void CompleteQuests(World& world, Uid uid);

}  // namespace server
