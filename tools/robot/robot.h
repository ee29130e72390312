#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

#include "engine/testing/driver.h"

// Somebody who plays the whole client, from its first scene on, against a running server. One in each
// program.
class Robot {
public:
    // The player's data stays in the folder: who comes back with it goes on where he was.
    Robot(const std::filesystem::path& folder, std::uint16_t gatePort, glm::ivec2 window = {540, 960});
    ~Robot() { driver.Quit(); }

    // Throws, naming it, where the object doesn't show up in time.
    void WaitFor(const std::string& path, double atMostSeconds = 30);
    void Tap(const std::string& path);  // once it is there and nothing lies over it
    static bool Sees(const std::string& path);

    engine::Driver driver;
};
