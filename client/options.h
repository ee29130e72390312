#pragma once

#include <optional>
#include <string>

namespace braxel {

// The command line options.
struct Options {
    bool headless = false;
    bool developer = false;
    std::optional<std::string> script;  // a file of steps to play instead of a player
    std::string profile;                // of the deployment; empty takes the file's own choice
    std::optional<std::string> link;    // an invitation that opened the client

    // Ends the program after --help, and after an error for unknown options.
    static Options Parse(int argc, char** argv);
};

}  // namespace braxel
