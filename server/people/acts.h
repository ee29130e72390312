#pragma once

#include <string_view>

#include "server/requests.h"

namespace server {

struct World;

// Lets made-up people do something towards a player at once, by the act's name in acts.cpp. False when there
// is no such act or nothing to do.
bool RunAct(World& world, Uid player, std::string_view name);

}  // namespace server
