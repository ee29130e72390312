#pragma once

namespace server {

struct World;

// Answers requests for players to befriend.
void AnswerRecommendations(World& world);

}  // namespace server
