#pragma once

#include <functional>
#include <vector>

#include "tools/week_of_play/person.h"

// Something that a player sits down for. It begins in the lobby and may end anywhere.
struct Errand {
    const char* name;
    std::function<void(Person& person, Robot& robot)> run;
};

const std::vector<Errand>& Errands();
