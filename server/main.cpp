#include <fmt/format.h>
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "server/log.h"
#include "server/server.h"

using namespace server;

namespace {

constexpr const char* kUsage =
    "Usage: server [options]\n"
    "The game server for playing on this machine, with the gate that tells clients where it is.\n"
    "  --address ADDRESS      listen there instead of on 127.0.0.1\n"
    "  --gate-port PORT       the gate's port, 2222 by default\n"
    "  --port PORT            the game's port, 2223 by default\n"
    "  --database FILE        where all players and games are kept\n"
    "  --accounts FILE        made-up outside accounts and the key of their tokens, by default those of the\n"
    "                         clients' development sign-in\n"
    "  --hours-ahead HOURS    let the server's clock run ahead, to see what the next days bring; those of games\n"
    "                         don't run while the server is away\n"
    "  --speed N              let N seconds pass in each of the machine's, for clients that do so, too\n"
    "  --developer PLAYER_ID  obey this player's developer commands; may be given several times:\n"
    "                         ChangeEXP, ChangeCoins, ChangeGems AMOUNT, AddShards SKIN AMOUNT,\n"
    "                         RenewMarket, CompleteQuests, AddGames, People ACT, Maintenance MINUTES\n"
    "  --maintenance MINUTES  let nobody in before the maintenance ends\n"
    "  --update-required      let nobody in and ask for a newer client\n"
    "  --help                 this text\n";

struct Arguments {
    Options options;
    Gate::State gate = Gate::State::Open;
    int maintenanceMinutes = 0;
    int hoursAhead = 0;
    bool help = false;
};

std::filesystem::path DefaultDatabase() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const std::filesystem::path folder = data && *data
                                             ? std::filesystem::path(data)
                                             : std::filesystem::path(home ? home : ".") / ".local/share";
    return folder / "chess_server/world.db";
}

Arguments Parse(int count, char** values) {
    Arguments arguments;
    Options& options = arguments.options;
    options.database = DefaultDatabase();
    for (int i = 1; i < count; ++i) {
        const std::string name = values[i];
        const auto value = [&]() -> std::string {
            if (++i == count) throw std::invalid_argument(name + " needs a value");
            return values[i];
        };
        const auto number = [&](int highest, int lowest = 0) {
            const std::string text = value();
            std::size_t end = 0;
            int result = -1;
            try {
                result = std::stoi(text, &end);
            } catch (const std::exception&) {
            }
            if (end != text.size() || result < lowest || result > highest)
                throw std::invalid_argument(
                    fmt::format("{} takes a number from {} to {}, not \"{}\"", name, lowest, highest, text));
            return result;
        };
        if (name == "--help" || name == "-h") {
            arguments.help = true;
        } else if (name == "--address") {
            options.address = value();
        } else if (name == "--gate-port") {
            options.gatePort = static_cast<std::uint16_t>(number(65535));
        } else if (name == "--port") {
            options.gamePort = static_cast<std::uint16_t>(number(65535));
        } else if (name == "--database") {
            options.database = value();
        } else if (name == "--accounts") {
            options.outsideAccounts = value();
        } else if (name == "--hours-ahead") {
            arguments.hoursAhead = number(24 * 365);
        } else if (name == "--speed") {
            options.speed = number(100, 1);
        } else if (name == "--developer") {
            options.developers.insert(value());
        } else if (name == "--maintenance") {
            arguments.gate = Gate::State::Maintenance;
            arguments.maintenanceMinutes = number(60 * 24 * 365);
        } else if (name == "--update-required") {
            arguments.gate = Gate::State::UpdateRequired;
        } else {
            throw std::invalid_argument("unknown option " + name);
        }
    }
    return arguments;
}

// The machine's, but ahead of it or faster.
std::function<double()> Clock(std::chrono::hours ahead, int speed) {
    using std::chrono::system_clock;
    return [=, start = system_clock::now()] {
        const auto time = start + ahead + (system_clock::now() - start) * speed;
        return std::chrono::duration<double>(time.time_since_epoch()).count();
    };
}

void Run(Arguments& arguments) {
    Options& options = arguments.options;
    options.now = Clock(std::chrono::hours(arguments.hoursAhead), options.speed);
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    options.pack = build / "pack";
    if (options.outsideAccounts.empty())
        options.outsideAccounts = options.pack / "Config/development_accounts.json";
    options.beginnings = build / "beginnings.json";
    options.lines = build / "lines.json";
    options.games = build / "games.json";
    if (const auto folder = std::filesystem::path(options.database).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);

    // Each player takes a file handle, and the usual limit is for programs without visitors.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    Server server(options);
    if (arguments.gate == Gate::State::Maintenance) {
        server.CloseUntil(server.GetWorld().now() + arguments.maintenanceMinutes * 60);
    } else {
        server.GetGate().SetState(arguments.gate);
    }
    server.StopOnSignal();
    Log("listening on {}, gate on port {}, game on port {}", options.address, server.GatePort(),
        server.GamePort());
    Log("players and games are kept in {}", options.database);
    server.Run();
    Log("stopped");
}

}  // namespace

int main(int count, char** values) {
    try {
        Arguments arguments = Parse(count, values);
        if (arguments.help) {
            fmt::print("{}", kUsage);
        } else {
            Run(arguments);
        }
        return 0;
    } catch (const std::exception& error) {
        Log("{}", error.what());
        return 1;
    }
}
