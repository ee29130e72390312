#pragma once

#include <string_view>

#include "framework/local_player.h"

namespace braxel {

// How many of the lobby's tabs a new player has by now.
enum class ToggleButtons { One, Two, Three, Four, Full };
void FromText(std::string_view text, ToggleButtons& stage);

// What first steps depend on: those of a player whom the tutorials don't lead are over.
struct FirstSteps {
    bool areLed = false;
    TutorialPathType path = TutorialPathType::None;
    int level = 0;
    int progress = 0;  // in the tutorials
};

ToggleButtons StageOf(const FirstSteps& steps);

}  // namespace braxel
