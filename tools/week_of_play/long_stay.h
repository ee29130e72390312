#pragma once

#include <filesystem>

// Leaves a client alone for days, visible or minimised. Afterwards each screen must show the same as after a
// restart. A simulated clock for client and server makes a day pass in a minute or two.
struct LongStay {
    int hours = 72;
    bool isMinimised = false;
    int screens = 100;             // the number of screens to test, one after the other
    std::filesystem::path folder;  // for the player's data, and pictures of what differs

    // Prints the problems that it finds, and returns whether there were none.
    bool Play() const;
};
