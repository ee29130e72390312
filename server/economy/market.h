#pragma once

#include "server/requests.h"

namespace server {

struct World;

// New offers in both lists, ahead of their time.
void RenewMarket(World& world, Uid uid);

}  // namespace server
