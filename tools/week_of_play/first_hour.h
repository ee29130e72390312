#pragma once

#include <cstdint>
#include <filesystem>

// Restarts a new player's client at each new screen and tutorial step. Half of the times the client is
// killed.
struct FirstHour {
    std::filesystem::path folder;  // for the data, and a picture of what each start shows
    int path = 1;                  // a TutorialPathType
    int width = 540, height = 960;

    // Prints which screen each start led to. Returns false if a start left a running live game, or began an
    // unwanted search for an opponent.
    bool Play() const;
};

// A single run of the client: records what it shows, and plays until something new appears.
struct Beginner {
    std::filesystem::path folder;
    std::uint16_t gatePort = 0;
    int number = 0, path = 0, width = 0, height = 0;

    void Play() const;
};
