#pragma once

namespace server {

struct World;

// Rates games that end, and answers requests for their rewards.
void AnswerRewards(World& world);

}  // namespace server
