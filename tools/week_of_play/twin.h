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

// Opens the screen, plays with it while something happens to it, builds another one beside it and tells in
// what the old one differed. Where it did, pictures of both are saved as NAME_old.png and NAME_new.png.
std::vector<std::string> DifferencesToNew(const Screen& screen, Person& person, Robot& robot,
                                          FaultyLine& line, const std::filesystem::path& name);
