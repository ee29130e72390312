#pragma once

#include <cstdint>
#include <filesystem>

// A new player's program ends at each screen and tutorial step that is new, and starts again. Half of the
// times it is killed.
struct FirstHour {
    std::filesystem::path folder;  // for the data, and a picture of what each start shows
    int path = 1;                  // a TutorialPathType
    int width = 540, height = 960;

    // Prints where each start led. Returns whether none left a running live game or sought a rival unasked.
    bool Play() const;
};

// One start of it: notes what it shows, and plays until something is new.
struct Beginner {
    std::filesystem::path folder;
    std::uint16_t gatePort = 0;
    int number = 0, path = 0, width = 0, height = 0;

    void Play() const;
};
