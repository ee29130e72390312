#include <fcntl.h>
#include <fmt/ostream.h>
#include <sys/resource.h>
#include <unistd.h>

#include <CLI/CLI.hpp>
#include <csignal>
#include <cstdlib>
#include <regex>
#include <stdexcept>

#include "protocol/protobuf_log.h"
#include "server/app/server.h"
#include "server/log.h"

using namespace server;

namespace {

std::filesystem::path DefaultDatabase() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const std::filesystem::path folder = data && *data
                                             ? std::filesystem::path(data)
                                             : std::filesystem::path(home ? home : ".") / ".local/share";
    return folder / "chess_server/world.db";
}

// Keeps the server running when its terminal is closed, or when the program that reads its output ends.
void OutliveTerminal() {
    for (const int signal : {SIGHUP, SIGPIPE}) std::signal(signal, SIG_IGN);
    // Keeps the standard file descriptors open. Otherwise the next file opened, such as the database, could
    // get the number of a closed stream, and receive the log.
    int file = 0;
    while (file >= 0 && file <= STDERR_FILENO) file = open("/dev/null", O_RDWR);
    close(file);
}

// Returns the URL at which other machines reach the gate, or nothing if only this one can connect.
std::string UrlForOthers(const Options& options) {
    asio::error_code error;
    asio::ip::address address = asio::ip::make_address(options.address, error);
    if (error || address.is_loopback()) return {};
    if (address.is_unspecified()) {
        // This sends nothing, but finds out which of the machine's addresses others see.
        asio::io_context io;
        asio::ip::udp::socket socket(io);
        socket.connect({asio::ip::make_address("192.0.2.1"), 9}, error);
        if (error) {
            Log("without a router, this machine's address is unknown: add it, such as "
                "--url http://192.168.1.20:{}",
                options.gatePort);
            return {};
        }
        address = socket.local_endpoint().address();
    }
    return fmt::format("http://{}", fmt::streamed(asio::ip::tcp::endpoint(address, options.gatePort)));
}

void Run(Options& options, int maintenanceMinutes, bool needsUpdate) {
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    options.pack = build / "pack";
    if (options.url.empty()) options.url = UrlForOthers(options);
    options.beginnings = build / "beginnings.json";
    options.lines = build / "lines.json";
    options.games = build / "games.json";
    if (const auto folder = std::filesystem::path(options.database).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);

    // Each client takes a file descriptor, and the usual limit is too low for a server.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    // Protobuf logs every string that isn't valid UTF-8, and any client can send such strings.
    protodata::RedirectProtobufLog(LogLine);

    Server server(options);
    if (maintenanceMinutes > 0) server.CloseUntil(server.GetWorld().now() + maintenanceMinutes * 60);
    if (needsUpdate) server.GetGate().SetState(Gate::State::UpdateRequired);
    server.StopOnSignal();
    Log("listening on {}: the gate on TCP port {}, the game on TCP port {}", options.address,
        server.GatePort(), server.GamePort());
    if (!options.url.empty()) Log("to play here from any machine: ./run --server {}", options.url);
    Log("players and games are kept in {}", options.database);
    server.Run();
    Log("stopped");
}

}  // namespace

int main(int count, char** values) {
    OutliveTerminal();
    Options options;
    options.database = DefaultDatabase();
    int hoursAhead = 0, maintenance = 0;
    bool needsUpdate = false;
    CLI::App program("The game server, and the gate that tells clients where it is. See docs/server.md.");
    program
        .add_option("--address", options.address,
                    "the address to listen on; 0.0.0.0 lets other machines connect")
        ->capture_default_str();
    program.add_option("--gate-port", options.gatePort, "the gate's TCP port, for HTTP")
        ->capture_default_str();
    program.add_option("--port", options.gamePort, "the game's TCP port")->capture_default_str();
    program
        .add_option("--url", options.url,
                    "where players reach the gate, such as https://chess.example.org, if it is\n"
                    "behind a router or proxy. Invitation links begin with it")
        ->check([](const std::string& url) {
            const bool isUrl = std::regex_match(url, std::regex("https?://[^/]+"));
            return isUrl ? "" : "must look like https://chess.example.org";
        });
    program.add_option("--database", options.database, "the file that stores all players and games")
        ->capture_default_str();
    program.add_option("--accounts", options.outsideAccounts,
                       "accept the made-up outside accounts of this file. Everybody who has the file\n"
                       "can sign in with them, so only use this for a server of your own");
    program
        .add_option("--hours-ahead", hoursAhead,
                    "set the server's time ahead of the date, to see what the next days\n"
                    "bring. Game clocks aren't affected. The time never goes back")
        ->check(CLI::Range(24 * 365));
    program
        .add_option("--speed", options.speed,
                    "speed up the server's time by this factor, for clients that do the same")
        ->check(CLI::Range(1, 100));
    program
        .add_option("--developer", options.developers,
                    "accept developer commands from this player; may be given several times:\n"
                    "ChangeEXP, ChangeCoins, ChangeGems AMOUNT, AddShards SKIN AMOUNT,\n"
                    "RenewMarket, CompleteQuests, AddGames, Simulate ACT, Maintenance MINUTES")
        ->allow_extra_args(false)
        ->type_name("PLAYER_ID");
    program.add_option("--maintenance", maintenance, "start with a maintenance of this many minutes")
        ->check(CLI::Range(60 * 24 * 365));
    program.add_flag("--update-required", needsUpdate, "reject all clients and ask for a newer version");
    CLI11_PARSE(program, count, values);

    try {
        options.ahead = hoursAhead * std::int64_t{3600};
        Run(options, maintenance, needsUpdate);
        return 0;
    } catch (const std::exception& error) {
        Log("{}", error.what());
        return 1;
    }
}
