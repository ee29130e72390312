#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <fstream>
#include <iostream>
#include <memory>
#include <mutex>
#include <random>
#include <thread>

#include "engine/data/files.h"
#include "engine/testing/temp_folder.h"
#include "protocol/chess.pb.h"
#include "protocol/squad.pb.h"
#include "protocol/system.pb.h"
#include "tools/count_option.h"
#include "tools/server_process/server_process.h"
#include "tools/siege/forger.h"
#include "tools/siege/ledger.h"
#include "tools/siege/line.h"

using namespace protodata;
using std::chrono::steady_clock;

namespace {

constexpr const char* kUsage =
    "Usage: siege [options]\n"
    "Lets hostile clients loose on a server. They must change nothing that isn't theirs,\n"
    "and honest clients must get their answers in time.\n"
    "  --seconds N   how long (60)\n"
    "  --honest N    clients that play as people do (500)\n"
    "  --hostile N   clients of each hostile kind (2)\n"
    "  --patience N  milliseconds within which 99 of 100 answers have to come (20)\n"
    "  --help        this text\n";

struct Plan {
    int seconds = 60, honest = 500, hostile = 2, patience = 20;
};

void Check(bool isRight, const std::string& problem) {
    if (!isRight) throw std::runtime_error(problem);
}

asio::awaitable<void> Wait(std::chrono::milliseconds time) {
    asio::steady_timer timer(co_await asio::this_coro::executor, time);
    co_await timer.async_wait(asio::use_awaitable);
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

// ---- Those who have left something behind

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

// ---- Honest clients

class Crowd {
public:
    Crowd(const Plan& plan, std::uint16_t port) : plan_(plan), port_(port) {
        for (int i = 0; i < plan.honest; ++i) {
            asio::co_spawn(io_, Play(static_cast<std::uint32_t>(i)), [this](const std::exception_ptr& error) {
                if (error && !isOver_) ++lost_;
            });
        }
        thread_ = std::thread([this] { io_.run(); });
    }
    ~Crowd() {
        io_.stop();
        thread_.join();
    }

    bool IsComplete() const { return signedIn_ + lost_ == plan_.honest; }
    // How many milliseconds the answers of the next seconds take, sorted.
    std::vector<double> Measure(int seconds) {
        TakeTimes();
        std::this_thread::sleep_for(std::chrono::seconds(seconds));
        std::vector<double> times = TakeTimes();
        std::ranges::sort(times);
        return times;
    }
    void End() { isOver_ = true; }
    int Lost() const { return lost_; }

private:
    asio::awaitable<void> Play(std::uint32_t number) {
        std::mt19937 random(number);
        Line line(io_);
        // Not all at once.
        co_await Wait(std::chrono::milliseconds(number * 15));
        co_await line.Connect(port_);
        co_await line.SignIn();
        ++signedIn_;
        while (!isOver_) {
            co_await Wait(std::chrono::milliseconds(500 + random() % 1000));
            const auto start = steady_clock::now();
            co_await AskSomething(line, random() % 8);
            const std::chrono::duration<double, std::milli> time = steady_clock::now() - start;
            const std::lock_guard lock(mutex_);
            times_.push_back(time.count());
        }
    }
    std::vector<double> TakeTimes() {
        const std::lock_guard lock(mutex_);
        return std::exchange(times_, {});
    }

    static asio::awaitable<void> AskSomething(Line& line, std::uint32_t kind) {
        C2S_374_set_tutorial_progress progress;
        progress.set_progress(static_cast<int>(kind));
        C2S_270_GetSquadChatMessageList chat;
        chat.set_squaduid(-1);
        C2S_106_get_profile_data profile;
        profile.set_uid(line.uid);
        switch (kind) {
            case 0:
                co_await line.Ask<S2C_9_get_game_list>(C2S_8_get_game_list());
                break;
            case 1:
                co_await line.Ask<S2C_139_get_friend_list>(C2S_138_get_friend_list());
                break;
            case 2:
                co_await line.Ask<S2C_271_GetSquadChatMessageList>(chat);
                break;
            case 3:
                co_await line.Ask<S2C_107_get_profile_data>(profile);
                break;
            case 4:
            case 5:
                co_await line.Ask<S2C_375_set_tutorial_progress>(progress);
                break;
            default:
                co_await line.Ask<S2C_5_heart>(C2S_4_heart());
        }
    }

    const Plan& plan_;
    const std::uint16_t port_;
    asio::io_context io_;
    std::thread thread_;
    std::atomic<int> signedIn_ = 0, lost_ = 0;
    std::atomic<bool> isOver_ = false;
    std::mutex mutex_;
    std::vector<double> times_;
};

// ---- Hostile ones

constexpr std::int32_t kFirstNumber = 10;  // behind those of signing in

class Horde {
public:
    Horde(const Plan& plan, std::uint16_t port, const std::vector<std::int64_t>& foreign)
        : port_(port), foreign_(foreign) {
        for (int i = 0; i < plan.hostile; ++i) {
            for (const auto kind : {&Horde::Forge, &Horde::Flood, &Horde::Register, &Horde::Hoard})
                asio::co_spawn(io_, Repeat(kind, static_cast<std::uint32_t>(i)), asio::detached);
        }
        thread_ = std::thread([this] { io_.run(); });
    }
    ~Horde() {
        io_.stop();
        thread_.join();
    }
    std::string Text() const {
        return fmt::format(
            "{} forged and {} flooding requests, {} registrations, {} silent lines; {} times cut off",
            forged_.load(), flooding_.load(), registered_.load(), silent_.load(), cut_.load());
    }

private:
    using Kind = asio::awaitable<void> (Horde::*)(std::uint32_t);

    // Who is thrown out comes back.
    asio::awaitable<void> Repeat(Kind kind, std::uint32_t seed) {
        for (;;) {
            try {
                co_await (this->*kind)(seed);
            } catch (const std::exception&) {
                ++cut_;
            }
            co_await Wait(std::chrono::milliseconds(10));
            seed += 1000;
        }
    }

    // Asks for everything with anything, and now and then again.
    asio::awaitable<void> Forge(std::uint32_t seed) {
        Line line(io_);
        co_await line.Connect(port_);
        co_await line.SignIn();
        Forger forger(foreign_, seed);
        for (std::int32_t number = kFirstNumber;; ++number) {
            const Forger::Request request = forger.Next(line.token);
            for (int i = number % 5 == 0 ? 3 : 1; i > 0; --i) {
                co_await line.Send(number, request.message, request.payload);
                ++forged_;
                while ((co_await line.Receive()).request != number) {
                }
            }
        }
    }

    // Asks for what is long, and never reads it.
    asio::awaitable<void> Flood(std::uint32_t) {
        Line line(io_);
        co_await line.Connect(port_);
        co_await line.SignIn();
        C2S_32_get_game_history history;
        history.set_token(line.token);
        C2S_354_get_login_data all;
        all.set_token(line.token);
        for (const int id : {30, 8, 32, 138, 136, 244, 252, 112}) all.add_ids(id);
        for (std::int32_t number = kFirstNumber;; ++number) {
            co_await line.Send(number, 354, all.SerializeAsString());
            co_await line.Send(number, 32, history.SerializeAsString());
            flooding_ += 2;
        }
    }

    // Passwords are dear to keep, and new players to fill.
    asio::awaitable<void> Register(std::uint32_t seed) {
        Line line(io_);
        co_await line.Connect(port_);
        for (;; ++registered_) {
            C2S_0_register_data account;
            account.set_account(fmt::format("horde {} {}", seed, registered_.load()));
            account.set_password(std::string(10'000, 'p'));
            co_await line.Ask<S2C_1_register_data>(account);
        }
    }

    // Lines that say nothing, or begin what they never end.
    asio::awaitable<void> Hoard(std::uint32_t) {
        std::vector<std::unique_ptr<Line>> lines;
        for (int i = 0; i < 500; ++i, ++silent_) {
            co_await lines.emplace_back(std::make_unique<Line>(io_))->Connect(port_);
            if (i % 2 == 0) continue;
            asio::ip::tcp::socket& socket = lines.back()->Socket();
            co_await asio::async_write(socket, asio::buffer("\x00\x00\xff\x00half", 8), asio::use_awaitable);
        }
        co_await Wait(std::chrono::seconds(15));
    }

    const std::uint16_t port_;
    const std::vector<std::int64_t> foreign_;
    asio::io_context io_;
    std::thread thread_;
    std::atomic<int> forged_ = 0, flooding_ = 0, registered_ = 0, silent_ = 0, cut_ = 0;
};

// ----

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

    Crowd crowd(plan, server.gamePort);
    while (!crowd.IsComplete()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    const double memory = PeakMemory(server.Id());
    // What a busy machine costs them anyway.
    const std::vector<double> before = crowd.Measure(std::max(plan.seconds / 4, 2));
    std::string horde;
    std::vector<double> times;
    {
        const Horde hostile(plan, server.gamePort, foreign);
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
    try {
        Plan plan;
        for (int i = 1; i < count; ++i) {
            const std::string name = values[i];
            if (name == "--help") {
                fmt::print("{}", kUsage);
                return 0;
            }
            if (i + 1 == count) throw std::invalid_argument(name + " needs a value; see --help");
            const int value = CountOption(name, values[++i], 1);
            if (name == "--seconds") {
                plan.seconds = value;
            } else if (name == "--honest") {
                plan.honest = value;
            } else if (name == "--hostile") {
                plan.hostile = value;
            } else if (name == "--patience") {
                plan.patience = value;
            } else {
                throw std::invalid_argument("unknown option " + name + "; see --help");
            }
        }
        Lay(plan);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "siege: {}\n", error.what());
        return 1;
    }
}
