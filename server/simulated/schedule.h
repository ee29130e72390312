#pragma once

#include <string_view>

#include "server/requests.h"

namespace server {

struct World;

// Makes simulated players perform an act towards a player immediately, by its name in schedule.cpp. Returns
// false if there is no such act, or nothing to do.
bool RunAct(World& world, Uid player, std::string_view name);

// Lets simulated players act by themselves.
void LetSimulatedPlayersAct(World& world);

}  // namespace server
