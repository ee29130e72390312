#include "client/options.h"

#include <CLI/CLI.hpp>
#include <cstdlib>
#include <regex>

#include "engine/text/unicode.h"

namespace braxel {
namespace {

// Returns the URL for an address, which may be only a host. The host also becomes the name of a folder.
std::string ServerUrl(std::string address) {
    static const std::regex kAddress(R"((https?://)?((?:[a-z0-9][a-z0-9.-]*|\[[0-9a-f:.]+\])(:[0-9]+)?)/?)");
    address = engine::ToLower(address);
    std::smatch parts;
    if (!std::regex_match(address, parts, kAddress)) {
        throw CLI::ValidationError("\"" + address + "\" is not the address of a server");
    }
    if (parts[1].matched) return parts.str(1) + parts.str(2);
    return "http://" + parts.str(2) + (parts[3].matched ? "" : ":2222");
}

}  // namespace

Options Options::Parse(int argc, char** argv) {
    Options options;
    CLI::App app("", "client");
    app.add_option("LINK", options.link, "an invitation link to open; a running client takes it over")
        ->type_name("");
    auto* profile = app.add_option("--profile", options.profile, "use this profile of Config/deployment.json")
                        ->type_name("NAME");
    app.add_option("--server", options.server,
                   "play on the server at this address, such as 192.168.1.20 or https://chess.example.org")
        ->type_name("ADDRESS")
        ->transform(&ServerUrl)
        ->excludes(profile);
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
    if (!options.server.empty()) options.profile = "remote";
    return options;
}

}  // namespace braxel
