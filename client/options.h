#pragma once

#include <optional>
#include <string>
#include <vector>

namespace braxel {

// What the command line asks for.
struct Options {
    bool help = false;
    bool headless = false;
    bool developer = false;
    std::optional<std::string> script;  // a file of steps to play instead of a player
    std::string profile;                // of the deployment; empty takes the file's own choice
    std::optional<std::string> link;    // an invitation that opened the client

    static const char* const usage;
    // Throws for what it doesn't know.
    static Options Parse(const std::vector<std::string>& arguments);
};

}  // namespace braxel
