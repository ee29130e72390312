#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Counts a hint in a puzzle. Fails if the player has none left.
Error TakeHint(World& world, Uid uid);

// Answers requests about the boss ladder.
void AnswerLadder(World& world);

}  // namespace server
