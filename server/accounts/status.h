#pragma once

namespace server {

struct World;

// Answers heartbeats, and requests for player counts and the login data.
void AnswerStatus(World& world);

}  // namespace server
