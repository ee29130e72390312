#pragma once

#include <filesystem>

// A client that is left alone for days, in front or minimised: afterwards each screen must show what it shows
// after a new start. Days pass in a minute or two, since client and server take their time from here.
struct LongStay {
    int hours = 72;
    bool isMinimised = false;
    int screens = 100;             // on how many it is left alone, one after the other
    std::filesystem::path folder;  // for the player's data, and pictures of what differs

    // Prints the problems that it finds, and returns whether there were none.
    bool Play() const;
};
