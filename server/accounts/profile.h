#pragma once

namespace server {

struct World;

// Answers requests with which players change their own data.
void AnswerProfile(World& world);

}  // namespace server
