#pragma once

namespace server {

struct World;

// Answers requests to find, create, lead and leave squads.
void AnswerSquads(World& world);

}  // namespace server
