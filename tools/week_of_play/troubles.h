#pragma once

#include <filesystem>

// Two players in one world, while lines, windows, programs, machines and dates fail them, at random and at
// once. Each time that their lines have been back for some seconds, both devices have to hold what the server
// holds, and each message has to be there once.
struct Troubles {
    int count = 1000;
    unsigned seed = 1;
    int speed = 8;                 // of everybody's clock
    std::filesystem::path folder;  // for their data and logs

    // Prints what it finds, and answers whether that was nothing.
    bool Make() const;
};
