#pragma once

namespace server {

struct World;

// Answers requests for profiles and leaderboards.
void AnswerPublicProfiles(World& world);

}  // namespace server
