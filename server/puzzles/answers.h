#pragma once

namespace server {

struct World;

// Answers requests for black's moves in puzzles, and for hints.
void AnswerPuzzles(World& world);

}  // namespace server
