#pragma once

namespace server {

struct World;

// Answers requests about running games, and ends those whose time has run out.
void AnswerPlay(World& world);

}  // namespace server
