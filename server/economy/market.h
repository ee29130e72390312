#pragma once

#include "server/requests.h"

namespace server {

struct World;

// Renews both lists of offers immediately.
void RenewMarket(World& world, Uid uid);

// Answers requests about the market.
void AnswerMarket(World& world);

}  // namespace server
