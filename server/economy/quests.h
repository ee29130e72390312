#pragma once

#include <string>
#include <vector>

#include "protocol/chess.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Returns the values of the column "type" in "Quest" that a player's game counts for, except "Any". Friends
// may meet in any game, and turn-based games may be against strangers.
std::vector<std::string> QuestTypesOf(World& world, const protodata::GameInfoData& game, Uid player);

// Advances the player's quests that match the columns "type" and "condition" of "Quest".
void CountForQuests(World& world, Uid uid, const std::string& type, const std::string& condition);

// Completes all current quests of the player.
void CompleteQuests(World& world, Uid uid);

// Answers requests about quests.
void AnswerQuests(World& world);

}  // namespace server
