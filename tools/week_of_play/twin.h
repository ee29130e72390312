#pragma once

#include <filesystem>
#include <random>
#include <string>
#include <vector>

#include "tools/robot/robot.h"

// Something happens to the lobby while it moves: a game hides it for a moment, the window changes or is
// minimised, another page is chosen.
void Disturb(Robot& robot, std::mt19937& chance);

// Builds the lobby anew on the page that it shows, and tells in what the old one differed: parts that are
// seen, texts, pictures and places. What moves or counts by itself is left out. Where there are any, pictures
// of both are saved as NAME_old.png and NAME_new.png.
std::vector<std::string> DifferencesToNewLobby(Robot& robot, const std::filesystem::path& name);
