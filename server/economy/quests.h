#pragma once

#include <string>

#include "server/requests.h"

namespace server {

struct World;

// Something has happened that the player's quests may wait for: the columns "type" and "condition" of
// "Quest".
void CountForQuests(World& world, Uid uid, const std::string& type, const std::string& condition);

// Completes all quests that the player has.
void CompleteQuests(World& world, Uid uid);

}  // namespace server
