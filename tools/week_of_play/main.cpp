#include <fmt/format.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdio>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/testing/temp_folder.h"
#include "tools/count_option.h"
#include "tools/server_process/server_process.h"
#include "tools/week_of_play/frame_times.h"
#include "tools/week_of_play/sitting.h"

namespace {

constexpr const char* kUsage =
    "Usage: week_of_play [options]\n"
    "Plays the whole client against a server of its own, day after day, and prints how it fares.\n"
    "  --days N         how many days (7)\n"
    "  --sittings N     how often a day the player sits down (3)\n"
    "  --seconds N      how long each time, on the game's clock (240)\n"
    "  --speed N        of the game's clock (4)\n"
    "  --seed N         what chance begins with\n"
    "  --folder FOLDER  keep the player's data, logs and pictures of troubles there\n"
    "  --help           this text\n";

struct Options {
    int days = 7, sittings = 3, seconds = 240, speed = 4;
    unsigned seed = 1;
    std::filesystem::path folder;
    bool help = false;
};

Options Parse(int count, char** values) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = values[i];
        if (name == "--help") {
            options.help = true;
            return options;
        }
        if (i + 1 == count) throw std::invalid_argument(name + " needs a value; see --help");
        const std::string value = values[++i];
        if (name == "--days") {
            options.days = CountOption(name, value);
        } else if (name == "--sittings") {
            options.sittings = CountOption(name, value);
        } else if (name == "--seconds") {
            options.seconds = CountOption(name, value);
        } else if (name == "--speed") {
            options.speed = CountOption(name, value, 1);
        } else if (name == "--seed") {
            options.seed = static_cast<unsigned>(CountOption(name, value));
        } else if (name == "--folder") {
            options.folder = value;
        } else {
            throw std::invalid_argument("unknown option " + name + "; see --help");
        }
    }
    return options;
}

class Week {
public:
    explicit Week(const Options& options)
        : options_(options), folder_(options.folder), server_(folder_ / "world.db") {}

    // Answers whether nothing was amiss.
    bool Play() {
        Sit(0, 0);
        int number = 0;
        for (int day = 0; day < options_.days; ++day) {
            server_.Kill();
            server_.Start(ServerOptions(day));
            for (int i = 0; i < options_.sittings; ++i) Sit(day, ++number);
        }
        Report();
        return isSound_;
    }

private:
    std::vector<std::string> ServerOptions(int day) const {
        return {"--hours-ahead", std::to_string(24 * day),
                "--speed",       std::to_string(options_.speed),
                "--developer",   account_};
    }

    void Sit(int day, int number) {
        const Sitting sitting{.folder = folder_,
                              .gamePort = server_.gamePort,
                              .number = number,
                              .seed = options_.seed * 1000 + static_cast<unsigned>(number),
                              .seconds = options_.seconds,
                              .speed = options_.speed,
                              .isKilled = number % 3 == 2};
        std::filesystem::remove(sitting.Report());
        pid_t client =
            StartProgram("week_of_play",
                         {"--sit", folder_, std::to_string(sitting.gamePort), std::to_string(number),
                          std::to_string(sitting.seed), std::to_string(sitting.seconds),
                          std::to_string(sitting.speed), sitting.isKilled ? "true" : "false"},
                         -1, -1, folder_ / "client.log");
        const bool isServerKilled = number % 3 == 1;
        const auto start = std::chrono::steady_clock::now();
        int status = 0;
        for (bool wasKilled = false; waitpid(client, &status, WNOHANG) == 0;) {
            const auto passed = std::chrono::steady_clock::now() - start;
            if (isServerKilled && !wasKilled &&
                passed > std::chrono::seconds(options_.seconds / options_.speed) / 2) {
                server_.Kill();
                server_.Start(ServerOptions(day));
                wasKilled = true;
            }
            if (passed > std::chrono::seconds(options_.seconds + 600)) {
                KillProgram(client);
                Complain(day, number, "the client hangs");
                return;
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        if (!std::filesystem::exists(sitting.Report())) {
            Complain(day, number, fmt::format("the client ended with status {}", status));
            return;
        }
        const engine::Json report = engine::ReadJson(sitting.Report());
        for (const char* kind : {"troubles", "differences"}) {
            for (const auto& line : report[kind]) Complain(day, number, line.get<std::string>());
        }
        if (number == 0) {
            account_ = report.at("account");
            return;
        }
        Count(report);
        fmt::print(
            "day {}, sitting {}, seed {}: first frame after {:.2f} s, lobby after {:.2f} s, memory {} MiB, "
            "{} at the end; {} frames, {} above 4 ms, {} above 16 ms\n",
            day + 1, number, sitting.seed, report.value("firstFrame", 0.0), report.value("lobby", 0.0),
            report.value("memory", 0), report.value("memoryAtEnd", 0), report["frames"][0].get<int>(),
            report["frames"][1].get<int>(), report["frames"][2].get<int>());
        fmt::print("    done:");
        for (const auto& [step, times] : report["done"].items())
            fmt::print(" {} {},", step, times.get<int>());
        fmt::print("\n");
        std::fflush(stdout);
    }

    void Count(const engine::Json& report) {
        for (std::size_t i = 0; i < frames_.size(); ++i) frames_[i] += report["frames"][i].get<int>();
        if (!report.contains("screens")) return;
        for (const auto& [name, screen] : report["screens"].items()) {
            FrameTimes::Screen& all = screens_[name];
            all.frames += screen[0].get<int>();
            all.longest = std::max(all.longest, screen[1].get<double>());
            all.longestDrawing = std::max(all.longestDrawing, screen[2].get<double>());
            all.longestOnTheClock = std::max(all.longestOnTheClock, screen[3].get<double>());
        }
        std::ofstream slow(folder_ / "slow_frames.txt", std::ios::app);
        for (const auto& line : report["slow"]) slow << line.get<std::string>() << '\n';
    }

    void Complain(int day, int number, const std::string& trouble) {
        isSound_ = false;
        fmt::print("day {}, sitting {}: {}\n", day + 1, number, trouble);
        std::fflush(stdout);
    }

    void Report() {
        fmt::print(
            "\nlongest frame of each screen, in ms: the main thread's own work, its drawing, all by the "
            "clock\n");
        for (const auto& [name, screen] : screens_) {
            fmt::print("{:7.1f} {:7.1f} {:7.1f}  {} ({} frames)\n", screen.longest, screen.longestDrawing,
                       screen.longestOnTheClock, name, screen.frames);
        }
        fmt::print("{} frames, {} above 4 ms ({:.2f} %), {} above 16 ms\n", frames_[0], frames_[1],
                   100.0 * frames_[1] / std::max(frames_[0], 1), frames_[2]);
        std::ifstream log(server_.Log());
        for (std::string line; std::getline(log, line);) {
            const bool isUsual = line.find("listening on") != line.npos ||
                                 line.find("are kept in") != line.npos || line.find("stopped") != line.npos ||
                                 line.find(" reports player ") != line.npos;
            if (isUsual) continue;
            isSound_ = false;
            fmt::print("{}\n", line);
        }
    }

    const Options& options_;
    std::filesystem::path folder_;
    ServerProcess server_;
    bool isSound_ = true;
    std::map<std::string, FrameTimes::Screen> screens_;
    std::array<int, 3> frames_{};
    std::string account_;  // the player's, whom the server obeys
};

}  // namespace

int main(int count, char** values) {
    try {
        if (count == 9 && std::string(values[1]) == "--sit") {
            prctl(PR_SET_PDEATHSIG, SIGKILL);  // nobody reads the report of a week that was broken off
            Sitting{.folder = values[2],
                    .gamePort = static_cast<std::uint16_t>(CountOption("--sit", values[3])),
                    .number = CountOption("--sit", values[4]),
                    .seed = static_cast<unsigned>(CountOption("--sit", values[5])),
                    .seconds = CountOption("--sit", values[6]),
                    .speed = CountOption("--sit", values[7]),
                    .isKilled = std::string(values[8]) == "true"}
                .Play();
            return 0;
        }
        Options options = Parse(count, values);
        if (options.help) {
            fmt::print("{}", kUsage);
            return 0;
        }
        const engine::TempFolder temporary;
        if (options.folder.empty()) options.folder = temporary;
        std::filesystem::create_directories(options.folder);
        return Week(options).Play() ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "week_of_play: {}\n", error.what());
        return 1;
    }
}
