#include "tools/connection_stress/games.h"

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <optional>
#include <sstream>
#include <thread>

#include "chess/rules/board_logic.h"
#include "engine/core/random.h"
#include "engine/testing/temp_folder.h"
#include "protocol/chess.pb.h"
#include "server/storage/database.h"
#include "tools/connection_stress/faulty_line.h"
#include "tools/connection_stress/measures.h"
#include "tools/server_process/server_process.h"

using engine::Random;

namespace {

constexpr double kPatience = 60;

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

using Moves = std::vector<std::string>;

std::string Text(const Moves& moves) {
    return fmt::format("{}", fmt::join(moves, " "));
}

// A client in a process of its own, behind a line of its own.
class Guest {
public:
    explicit Guest(std::uint16_t gamePort) : line(gamePort) { Start(); }
    ~Guest() { Kill(); }

    void Start() {
        int toClient[2], fromClient[2];
        Check(pipe2(toClient, O_CLOEXEC) == 0 && pipe2(fromClient, O_CLOEXEC) == 0, "no pipes");
        process_ = StartProgram("connection_stress",
                                {"--play", (folder_ / "").string(), std::to_string(line.GatePort())},
                                toClient[0], fromClient[1]);
        close(toClient[0]);
        close(fromClient[1]);
        input_ = toClient[1];
        output_ = fromClient[0];
        fcntl(output_, F_SETFL, O_NONBLOCK);
    }
    void Kill() {
        KillProgram(process_);
        close(input_);
        close(output_);
        text_.clear();
        game = 0;
        moves.clear();
        isIn = isOver = false;
    }

    void Tell(const char* what, std::int64_t opponent) const {
        const std::string command = fmt::format("{} {}\n", what, opponent);
        Check(write(input_, command.data(), command.size()) > 0, "a client has gone");
    }

    void Listen() {
        char buffer[4096];
        for (ssize_t size = 0; (size = read(output_, buffer, sizeof buffer)) > 0;) text_.append(buffer, size);
        for (std::size_t end = 0; (end = text_.find('\n')) != std::string::npos; text_.erase(0, end + 1)) {
            Understand(text_.substr(0, end));
        }
    }

    FaultyLine line;
    std::int64_t uid = 0;
    bool isIn = false;
    std::int64_t game = 0;
    Moves moves;
    bool isOver = false;

private:
    void Understand(const std::string& text) {
        std::istringstream words(text);
        std::string kind;
        words >> kind;
        Check(kind != "wrong", text);
        if (kind == "in") {
            words >> uid;
            isIn = true;
        } else if (kind == "at" || kind == "over") {
            words >> game;
            isOver = kind == "over";
            moves.assign(std::istream_iterator<std::string>(words), {});
        }
    }

    engine::TempFolder folder_;
    pid_t process_ = 0;
    int input_ = -1, output_ = -1;
    std::string text_;
};

class Match {
public:
    void Play(int games) {
        // The server makes its tables before anybody can sign in.
        AwaitStart([&] { return guests_[0].isIn && guests_[1].isIn; });
        database_.emplace(folder_ / "world.db");
        Introduce(guests_[0]);
        Introduce(guests_[1]);
        for (int i = 0; i < games; ++i) PlayGame();
        fmt::print("{} games, {} moves, {} faults: all agree; {}; started within {:.0f} ms\n", games, moves_,
                   faults_, recoveries_.Text(), 1000 * longestStart_);
    }

private:
    void Introduce(Guest& guest) { guest.Tell("meet", guests_[&guest == &guests_[0] ? 1 : 0].uid); }

    void PlayGame() {
        const std::int64_t last = NewestGame();
        double asked = 0, nextFault = Now() + Random::Get().Real(0.05f, 1);
        const auto hasEnded = [&] {
            // A client that was killed forgets what it was told.
            if (NewestGame() == last && guests_[0].isIn && Now() - asked > 2) {
                guests_[0].Tell("play", guests_[1].uid);
                asked = Now();
            }
            if (Now() > nextFault) {
                MakeTrouble();
                nextFault = Now() + Random::Get().Real(0.05f, 1);
            }
            const std::int64_t game = NewestGame();
            return game != last && std::ranges::all_of(guests_, [&](const Guest& guest) {
                       return guest.isOver ? guest.game == game : IsFinished(guest, game);
                   });
        };
        WaitUntil(hasEnded, "for the end of a game");
        const Moves made = MovesOf(NewestGame());
        // A move that came too late for the end is taken back once the server has refused it.
        WaitUntil(
            [&] {
                return std::ranges::all_of(
                    guests_, [&](const Guest& guest) { return !guest.isOver || guest.moves == made; });
            },
            "to agree on a game that has ended");
        moves_ += made.size();
    }

    // Started again after the end, a client has nothing to tell of it.
    bool IsFinished(const Guest& guest, std::int64_t game) {
        if (!guest.isIn || guest.game != 0) return false;
        auto rows =
            database_->Ask("SELECT rewarded FROM seats WHERE game = ? AND player = ?", game, guest.uid);
        return rows.Next() && rows.Int(0) != 0;
    }

    void MakeTrouble() {
        ++faults_;
        Guest& guest = guests_[Random::Get().Range(0, 2)];
        const int kind = Random::Get().Range(0, 100);
        if (kind < 35) {
            guest.line.Cut();
        } else if (kind < 65) {  // a request or its reply is lost half-way
            guest.line.Tear();
            Wait(0.05);
            guest.line.Cut();
        } else if (kind < 80) {
            guest.line.SetStalled(true);
            Wait(Random::Get().Real(0, 0.3f));
            guest.line.SetStalled(false);
        } else if (kind < 90) {
            guest.line.SetDown(true);
            guest.line.Cut();
            Wait(Random::Get().Real(0, 0.5f));
            guest.line.SetDown(false);
        } else if (kind < 95) {
            server_.Kill();
            server_.Start();
        } else {
            guest.Kill();
            guest.Start();
            AwaitStart([&] { return guest.isIn; });
            Introduce(guest);
        }
        const double start = Now();
        WaitUntil([&] { return IsInStep(); }, "to see the same");
        recoveries_.Add(Now() - start);
    }

    template <class Test>
    void AwaitStart(Test isIn) {
        const double start = Now();
        WaitUntil(isIn, "to sign in");
        longestStart_ = std::max(longestStart_, Now() - start);
    }

    bool IsInStep() {
        const std::int64_t game = NewestGame();
        if (game == 0) return true;
        const Moves made = MovesOf(game);
        return std::ranges::all_of(guests_, [&](const Guest& guest) {
            return guest.game != game || guest.isOver || guest.moves == made;
        });
    }

    // What one has seen, the others see as well or have still to see.
    void CheckMoves() {
        const auto [first, second] = std::pair(&guests_[0], &guests_[1]);
        if (first->game == 0 || first->game != second->game) return;
        const auto shared = std::min(first->moves.size(), second->moves.size());
        Check(std::equal(first->moves.begin(), first->moves.begin() + static_cast<std::ptrdiff_t>(shared),
                         second->moves.begin()),
              fmt::format("one sees {}, the other {}", Text(first->moves), Text(second->moves)));
    }

    void Listen() {
        for (Guest& guest : guests_) {
            guest.Listen();
            CheckMoves();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void Wait(double seconds) {
        for (const double end = Now() + seconds; Now() < end;) Listen();
    }
    template <class Test>
    void WaitUntil(Test test, const char* what) {
        const double start = Now();
        while (!test()) {
            Check(Now() - start < kPatience,
                  fmt::format("waited in vain {}: the server has {}, the clients {} and {}", what,
                              Text(MovesOf(NewestGame())), Text(guests_[0].moves), Text(guests_[1].moves)));
            Listen();
        }
    }

    std::int64_t NewestGame() {
        if (!database_) return 0;
        auto rows = database_->Ask("SELECT max(game) FROM seats WHERE player = ?", guests_[0].uid);
        return rows.Next() ? rows.Int(0) : 0;
    }
    Moves MovesOf(std::int64_t game) {
        if (game == 0) return {};
        auto rows = database_->Ask("SELECT data FROM games WHERE uid = ?", game);
        if (!rows.Next()) return {};
        protodata::GameInfoData record;
        record.ParseFromString(std::string(rows.Text(0)));
        braxel::BoardLogic board;
        board.LoadPositionFromPGN(record.pgn());
        return board.GetMoveNotations();
    }

    engine::TempFolder folder_;
    ServerProcess server_{folder_ / "world.db"};
    std::array<Guest, 2> guests_{Guest(server_.gamePort), Guest(server_.gamePort)};
    std::optional<server::Database> database_;
    std::size_t moves_ = 0;
    int faults_ = 0;
    Recoveries recoveries_;
    double longestStart_ = 0;  // tells how busy this machine is
};

}  // namespace

void PlayGamesInTrouble(int games) {
    Match().Play(games);
}
