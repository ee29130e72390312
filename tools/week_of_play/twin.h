#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tools/week_of_play/person.h"

class FaultyLine;

// One that can be opened anew with the same data.
struct Screen {
    const char* panel;           // what lies on top then; "" for a board
    std::function<void()> open;  // from the lobby, and in place of the old one
};
const std::vector<Screen>& Screens();

// Builds another one beside the screen that is there, and tells in what the old one differed. Where it did,
// pictures of both are saved as NAME_old.png and NAME_new.png; none without a name.
std::vector<std::string> DifferencesToNew(const Screen& screen, Person& person, Robot& robot,
                                          const std::filesystem::path& name = {});
// The same after the screen was opened and played with while something happened to it.
std::vector<std::string> DifferencesAfterTrouble(const Screen& screen, Person& person, Robot& robot,
                                                 FaultyLine& line, const std::filesystem::path& name);
