#pragma once

#include <optional>
#include <string>

namespace braxel {

// The command line options.
struct Options {
    bool headless = false;
    bool developer = false;
    std::optional<std::string> script;  // a file with steps to play automatically
    std::string profile;                // of the deployment; empty for the file's default
    std::string server;                 // the URL of a server elsewhere; empty for the profile's own
    std::optional<std::string> link;    // the invitation link that opened the client

    // Ends the program after printing the help, or an error about invalid options.
    static Options Parse(int argc, char** argv);
};

}  // namespace braxel
