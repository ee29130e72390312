#include <fmt/format.h>

#include <CLI/CLI.hpp>
#include <algorithm>
#include <array>
#include <fstream>

#include "engine/testing/temp_folder.h"
#include "protocol/chess.pb.h"
#include "protocol/squad.pb.h"
#include "protocol/system.pb.h"
#include "tools/server_process/server_process.h"
#include "tools/siege/crowd.h"
#include "tools/siege/horde.h"
#include "tools/siege/ledger.h"
#include "tools/siege/line.h"

using namespace protodata;

namespace {

struct Plan {
    int seconds = 60, honest = 500, hostile = 2, patience = 20;
};

void Check(bool isRight, const std::string& problem) {
    if (!isRight) throw std::runtime_error(problem);
}

void AwaitServer(std::uint16_t port) {
    asio::io_context io;
    for (int i = 0; i < 600; ++i) {
        asio::error_code error;
        asio::ip::tcp::socket(io).connect({asio::ip::address_v4::loopback(), port}, error);
        if (!error) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    throw std::runtime_error("the server does not start");
}

// The players who have gone, and what they leave behind.
asio::awaitable<void> Settle(asio::io_context& io, std::uint16_t port, Estate& estate) {
    Line first(io), second(io);
    const std::array both{&first, &second};
    for (Line* line : both) {
        co_await line->Connect(port);
        co_await line->SignIn();
        estate.players.push_back(line->uid);
    }
    C2S_128_add_friend friendship;
    friendship.set_uid(second.uid);
    co_await first.Ask<S2C_129_add_friend>(friendship);
    friendship.set_uid(first.uid);
    co_await second.Ask<S2C_129_add_friend>(friendship);

    C2S_6_start_game_data start;
    start.set_targetuid(second.uid);
    const auto game = (co_await first.Ask<S2C_7_start_game_data>(start)).gamedata();
    estate.games.push_back(game.uid());
    C2S_12_game_move move;
    move.set_uid(game.uid());
    move.set_move("e4");
    co_await (game.whiteuseruid() == first.uid ? first : second).Ask<S2C_13_game_move>(move);

    C2S_220_create_squad found;
    found.set_squadname("Besieged");
    const auto squad = co_await first.Ask<S2C_221_create_squad>(found);
    Check(squad.errorcode() == CODE_0_OK && game.uid() != 0, "the estate was not founded");
    estate.squads.push_back(squad.squaddata().uid());
    C2S_250_change_squad_open_status close;
    close.set_uid(estate.squads.front());
    co_await first.Ask<S2C_251_change_squad_open_status>(close);
    // Made-up people leave those alone who are away.
    for (Line* line : both) co_await line->Ask<S2C_67_change_client_status>(C2S_66_change_client_status());
}

double PeakMemory(pid_t process) {
    std::ifstream status(fmt::format("/proc/{}/status", process));
    for (std::string line; std::getline(status, line);) {
        if (line.starts_with("VmHWM:")) return std::stod(line.substr(6)) / 1024;
    }
    return 0;
}

double Percentile(const std::vector<double>& times, double share) {
    return times.empty() ? 0 : times[static_cast<std::size_t>(share * static_cast<double>(times.size() - 1))];
}

void Lay(const Plan& plan) {
    const engine::TempFolder folder;
    const std::filesystem::path database = folder / "world.db";
    ServerProcess server(database);
    Estate estate;
    {
        asio::io_context io;
        std::exception_ptr problem;
        AwaitServer(server.gamePort);
        asio::co_spawn(io, Settle(io, server.gamePort, estate),
                       [&](const std::exception_ptr& error) { problem = error; });
        io.run();
        if (problem) std::rethrow_exception(problem);
    }
    const auto estateBefore = ReadEstate(database, estate);
    std::vector<std::int64_t> foreign = estate.players;
    foreign.insert(foreign.end(), estate.games.begin(), estate.games.end());
    foreign.insert(foreign.end(), estate.squads.begin(), estate.squads.end());

    Crowd crowd(plan.honest, server.gamePort);
    while (!crowd.IsComplete()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    const double memory = PeakMemory(server.Id());
    // What a busy machine costs them anyway.
    const std::vector<double> before = crowd.Measure(std::max(plan.seconds / 4, 2));
    std::string horde;
    std::vector<double> times;
    {
        const Horde hostile(plan.hostile, server.gamePort, foreign);
        times = crowd.Measure(plan.seconds);
        crowd.End();
        horde = hostile.Text();
    }
    const double grown = PeakMemory(server.Id()) - memory;
    const double most = Percentile(times, 0.99);
    fmt::print("{} s: {}\n", plan.seconds, horde);
    for (const auto& [when, list] : {std::pair("before", &before), {"during the siege", &times}}) {
        fmt::print("{} honest clients {}: {} answers, half of them within {:.1f} ms, 99 % within {:.1f} ms\n",
                   plan.honest, when, list->size(), Percentile(*list, 0.5), Percentile(*list, 0.99));
    }
    fmt::print("the server took {:.0f} MiB more\n", grown);
    Check(crowd.Lost() == 0, fmt::format("{} honest clients were cut off", crowd.Lost()));
    Check(!times.empty() && most <= plan.patience, "honest clients had to wait");
    Check(grown <= 200, "too much memory");
    const auto after = ReadEstate(database, estate);
    for (const auto& [key, row] : estateBefore) {
        const auto now = after.find(key);
        Check(now != after.end() && now->second == row,
              fmt::format("somebody has changed {}: {}, and now {}", key, row,
                          now == after.end() ? "nothing" : now->second));
    }
    Check(after.size() == estateBefore.size(), "somebody has added something to what others own");
}

}  // namespace

int main(int count, char** values) {
    Plan plan;
    CLI::App program(
        "Lets hostile clients loose on a server. They must change nothing that isn't theirs, and honest "
        "clients "
        "must get their answers in time.");
    const auto add = [&](const char* name, int& value, const char* help) {
        program.add_option(name, value, help)->check(CLI::Range(1, 1'000'000))->capture_default_str();
    };
    add("--seconds", plan.seconds, "how long");
    add("--honest", plan.honest, "clients that play as people do");
    add("--hostile", plan.hostile, "clients of each hostile kind");
    add("--patience", plan.patience, "milliseconds within which 99 of 100 answers have to come");
    CLI11_PARSE(program, count, values);
    try {
        Lay(plan);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "siege: {}\n", error.what());
        return 1;
    }
}
