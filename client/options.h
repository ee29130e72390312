#pragma once

#include <optional>
#include <string>

namespace braxel {

// What the command line asks for.
struct Options {
    bool headless = false;
    bool developer = false;
    std::optional<std::string> script;  // a file of steps to play instead of a player
    std::string profile;                // of the deployment; empty takes the file's own choice
    std::optional<std::string> link;    // an invitation that opened the client

    // Ends the program after its help, and for what it doesn't know.
    static Options Parse(int argc, char** argv);
};

}  // namespace braxel
