#pragma once

#include <string>
#include <vector>

// Frames as the server sends them, each with something wrong.
class DamagedFrames {
public:
    DamagedFrames();

    // Holds until the next call.
    const std::string& Next();

private:
    std::vector<std::string> sound_;
    std::string damaged_;
};
