#pragma once

#include <cstdint>
#include <filesystem>

// One of two players who do everything with each other, whatever happens to them. It has the whole client and
// follows commands, one a line:
//
//     begin UID           get shards and money, leave the tutorials out, and play with that one
//     meet UID            play with that one
//     rest, go            do nothing any more, and go on
//     minimise, restore   the window
//     date SECONDS        moves the machine's date
//     compare             with the server
//     login               anew
//     quit                close the window
//
// It tells:
//
//     in UID ACCOUNT      signed in
//     did WHAT
//     said TEXT           in a chat
//     moved GAME N MOVE   after N others
//     refused             a message, as the player was told
//     differs TEXT        between this device and the server
//     compared TIME       the server's
//     failed TEXT         an error in the client
struct Partner {
    std::filesystem::path folder;
    std::uint16_t gatePort = 0;
    unsigned seed = 0;
    int speed = 1;  // of the clock, as the server's

    void Play() const;
};
