#include "client/options.h"

#include <stdexcept>

namespace braxel {

const char* const Options::usage =
    "Usage: client [options] [LINK]\n"
    "  LINK            an invitation to open; a client that runs already takes it over\n"
    "  --profile NAME  use this profile of Config/deployment.json\n"
    "  --headless      draw in memory, without a display\n"
    "  --script FILE   play the steps of this file, headless, and end (see engine/testing/script.h)\n"
    "  --developer     with the developer's keys: G opens a panel of commands\n"
    "  --help          this text\n";

Options Options::Parse(const std::vector<std::string>& arguments) {
    Options options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const auto value = [&, name = *argument] {
            if (++argument == arguments.end()) throw std::invalid_argument(name + " needs a value");
            return *argument;
        };
        if (*argument == "--help" || *argument == "-h") {
            options.help = true;
        } else if (*argument == "--headless") {
            options.headless = true;
        } else if (*argument == "--developer") {
            options.developer = true;
        } else if (*argument == "--script") {
            options.script = value();
        } else if (*argument == "--profile") {
            options.profile = value();
        } else if (!argument->starts_with("-") && !options.link) {
            options.link = *argument;
        } else {
            throw std::invalid_argument("unknown option " + *argument);
        }
    }
    return options;
}

}  // namespace braxel
