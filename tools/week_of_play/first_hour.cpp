#include "tools/week_of_play/first_hour.h"

#include <fmt/format.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <set>

#include "chess/records/playing_game_repository.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "tools/monkey_tester/monkey_tester.h"
#include "tools/robot/newcomer.h"
#include "tools/server_process/server_process.h"

using namespace braxel;

namespace {

constexpr int kBeginnerSpeed = 25;
constexpr int kMaxStarts = 500;
constexpr double kArrival = 6;  // seconds for the client to open its first screen

// The other half of the starts ends like after closing the window.
bool IsKilled(int number) {
    return number % 2 == 0;
}

// Returns whether the player is in a live game.
bool HasLiveGame() {
    const GamePtr live = PlayingGameRepository::Instance().FindLiveGame();
    return live && live->Outcome == protodata::NORMAL;
}

}  // namespace

bool FirstHour::Play() const {
    std::filesystem::create_directories(folder);
    ServerProcess server(folder / "world.db");
    server.Kill();
    server.Start({"--speed", std::to_string(kBeginnerSpeed)});
    bool isGood = true;
    for (int number = 0; number < kMaxStarts; ++number) {
        std::filesystem::remove(folder / "start.json");
        const pid_t client =
            StartProgram("week_of_play",
                         {"beginner", folder, std::to_string(server.gatePort), std::to_string(number),
                          std::to_string(path), std::to_string(width), std::to_string(height)},
                         -1, -1, folder / "client.log");
        int status = 0;
        waitpid(client, &status, 0);
        if (!std::filesystem::exists(folder / "start.json") || status != (IsKilled(number) ? SIGKILL : 0)) {
            fmt::print("{:3} the client ended with status {}; use --folder to keep its log\n", number,
                       status);
            return false;
        }
        const engine::Json start = engine::ReadJson(folder / "start.json");
        isGood = isGood && start["fault"] == "";
        fmt::print("{:3} {:45} {:8} ended at {}\n", number, start["shown"].get<std::string>(),
                   start["fault"].get<std::string>(), start["end"].get<std::string>());
        std::fflush(stdout);
        if (start["end"] == "") return isGood;
    }
    return false;
}

void Beginner::Play() const {
    Robot robot(folder, gatePort, {width, height}, kBeginnerSpeed);
    Newcomer newcomer(robot, static_cast<TutorialPathType>(path));
    std::set<std::string> known;
    std::ifstream before(folder / "known.txt");
    for (std::string line; std::getline(before, line);) known.insert(line);

    engine::Json report{{"fault", ""}, {"end", ""}};
    if (!robot.driver.StepUntil([] { return !MonkeyTester::Place().empty(); }, 60 * kBeginnerSpeed))
        throw std::runtime_error("the start never ends");
    const bool hadLiveGame = HasLiveGame();
    robot.driver.StepSeconds(kArrival);
    const std::string shown = MonkeyTester::Place();
    report["shown"] = shown + (newcomer.steps.empty() ? "" : ", " + newcomer.steps.back());
    if (shown == "MatchPlayerPanel") report["fault"] = "SEARCHES";
    if (hadLiveGame && !newcomer.steps.empty() && shown.starts_with("LobbyPanel"))
        report["fault"] = "LED AWAY";
    robot.driver.TakePicture().Save(folder / fmt::format("{:03}_start.png", number));
    robot.driver.CloseWindow();

    std::string fresh;
    newcomer.PlayUntil([&] {
        for (const std::string& place : newcomer.steps) {
            if (!known.contains(place)) fresh = place;
        }
        if (const std::string place = MonkeyTester::Place(); !place.empty() && !known.contains(place))
            fresh = place;
        return !fresh.empty() || Newcomer::KnowsTheLobby();
    });
    if (!fresh.empty()) {
        robot.driver.StepSeconds(1);
        robot.driver.TakePicture().Save(folder / fmt::format("{:03}_end.png", number));
        robot.driver.CloseWindow();
        std::ofstream(folder / "known.txt", std::ios::app) << fresh << '\n';
        report["end"] = fresh + (HasLiveGame() ? ", in a live game" : "");
    }
    engine::ReplaceFile(folder / "start.json", report.dump());
    if (IsKilled(number)) kill(getpid(), SIGKILL);
}
