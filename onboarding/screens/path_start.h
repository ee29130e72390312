#pragma once

namespace braxel {

enum class TutorialPathType;

// Takes a new player to where the chosen path begins: a game, a puzzle or the academy.
void StartPath(TutorialPathType path);

}  // namespace braxel
