#include "client/options.h"

#include <CLI/CLI.hpp>
#include <cstdlib>

namespace braxel {

Options Options::Parse(int argc, char** argv) {
    Options options;
    CLI::App app("", "client");
    app.add_option("LINK", options.link, "an invitation link to open; a running client takes it over")
        ->type_name("");
    app.add_option("--profile", options.profile, "use this profile of Config/deployment.json")
        ->type_name("NAME");
    app.add_flag("--headless", options.headless, "draw in memory, without a display");
    app.add_option("--script", options.script,
                   "play the steps of this file, headless, and end (see engine/testing/script.h)")
        ->type_name("FILE");
    app.add_flag("--developer", options.developer, "enable the developer keys: G opens a panel of commands");
    try {
        app.parse(argc, argv);
    } catch (const CLI::ParseError& error) {
        std::exit(app.exit(error));
    }
    return options;
}

}  // namespace braxel
