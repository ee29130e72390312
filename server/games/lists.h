#pragma once

namespace server {

struct World;

// Answers requests for lists of games, and to save games.
void AnswerGameLists(World& world);

}  // namespace server
