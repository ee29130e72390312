#pragma once

#include <string>

#include "protocol/constant.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Returns the value of the column "type" in "Quest" for games of a kind; empty if there are no such quests.
const char* QuestTypeOf(protodata::GameType type);

// Advances the player's quests that match the columns "type" and "condition" of "Quest".
void CountForQuests(World& world, Uid uid, const std::string& type, const std::string& condition);

// Completes all current quests of the player.
void CompleteQuests(World& world, Uid uid);

}  // namespace server
