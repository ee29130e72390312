#include "tools/week_of_play/long_stay.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <future>
#include <thread>

#include "economy/market/luck_cat_service.h"
#include "engine/app/frame_loop.h"
#include "framework/braxel.h"
#include "lobby/lobby_panel.h"
#include "net/login/account_repository.h"
#include "net/login/login_service.h"
#include "net/network_mgr.h"
#include "player/player_repository.h"
#include "protocol/map.pb.h"
#include "server/chat/chat.h"
#include "server/server.h"
#include "server/squads/squads.h"
#include "server/trades/trades.h"
#include "social/screens/squads/squad_rank_panel.h"
#include "social/screens/squads/top_squad_list_ctrl.h"
#include "social/screens/trades/squad_trade_panel.h"
#include "social/squads/squad_service.h"
#include "tools/monkey_tester/monkey_tester.h"
#include "tools/monkey_tester/stale_screens.h"

using namespace braxel;
using engine::ScreenSnapshot;
using protodata::S2C_415_get_map_status;

namespace {

constexpr int kSpeed = 8;         // while the screens are compared
constexpr double kStep = 30;      // seconds per step while the client is left alone
constexpr double kFirstLook = 3;  // seconds for the opening animations of a screen
constexpr const char* kLobby = "LobbyPanel";

server::Options ServerOptions(const std::atomic<double>& passed) {
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    server::Options options{.gatePort = 0,
                            .gamePort = 0,
                            .pack = build / "pack",
                            .beginnings = build / "beginnings.json",
                            .lines = build / "lines.json",
                            .games = build / "games.json",
                            .speed = 100,  // for its regular tasks
                            .share = 0};
    options.outsideAccounts = options.pack / "Config/development_accounts.json";
    const std::chrono::duration<double> start = std::chrono::system_clock::now().time_since_epoch();
    options.now = [&passed, start = start.count()] { return start + passed; };
    return options;
}

class RunningServer {
public:
    explicit RunningServer(const server::Options& options)
        : server(options), thread_([this] { server.Run(); }) {}
    ~RunningServer() {
        server.Stop();
        thread_.join();
    }

    // Runs a function in a transaction on the server, and waits for it.
    void InWorld(const std::function<void(server::World&)>& work) {
        std::promise<void> done;
        server.Post([&] {
            server::World& world = server.GetWorld();
            server::Database::Transaction transaction(world.database);
            work(world);
            transaction.Commit();
            world.presence.DeliverAll();
            done.set_value();
        });
        done.get_future().wait();
    }

    server::Server server;

private:
    std::thread thread_;
};

SquadPtr OwnSquad() {
    for (const SquadPtr& squad : SquadRepository::Instance().list_squads)
        if (squad->uid() != SquadRepository::kGlobalChat) return squad;
    throw std::runtime_error("the player has no squad");
}

std::vector<Screen> Pages() {
    std::vector<Screen> pages;
    for (const PageType page :
         {PageType::Play, PageType::Market, PageType::Stuff, PageType::Squad, PageType::Academy})
        pages.push_back({kLobby, [=] { LobbyPanel::GoTo(page); }});
    for (const Screen& screen : Screens())
        if (*screen.panel && std::string_view(screen.panel) != kLobby) pages.push_back(screen);
    pages.push_back({"OutOfIdeaPanel", [] { PanelMgr::Instance().OpenPanel("OutOfIdeaPanel"); }});
    pages.push_back({"SquadRankPanel", [] {
                         PanelMgr::Instance()
                             .OpenPanel<SquadRankPanel>("SquadRankPanel")
                             ->SetInfo(OwnSquad(), protodata::WORLD_RANK, protodata::HEARTS_RANK);
                     }});
    pages.push_back({"SquadTradePanel", [] {
                         Braxel::SquadService().GetSquadAllTradeMessage(
                             OwnSquad()->uid(),
                             [](auto trades) {
                                 PanelMgr::Instance()
                                     .OpenPanel<SquadTradePanel>("SquadTradePanel")
                                     ->SetSquad(OwnSquad()->uid(), std::move(trades));
                             },
                             [] {});
                     }});
    return pages;
}

class Stay {
public:
    explicit Stay(const LongStay& plan)
        : plan_(plan),
          server_(ServerOptions(passed_)),
          robot_(plan.folder, server_.server.GatePort(), {360, 640}, kSpeed),
          tester_(robot_, 1) {
        engine::FrameLoop::Get().Attach(engine::FrameStep::Begin, "the server's time", [this] { PassOn(); });
    }

    bool Play() {
        Begin();
        const std::vector<Screen> pages = Pages();
        int found = 0;
        const std::size_t count = std::min(pages.size(), static_cast<std::size_t>(plan_.screens));
        for (std::size_t i = 0; i < count; ++i) {
            UseUp();
            SignIn();
            Open(pages[i]);
            if (plan_.isMinimised) robot_.driver.Pause();
            Pass(plan_.hours * 3600.0);
            if (plan_.isMinimised) robot_.driver.Resume();
            found += Compare(pages, i);
        }
        return found == 0;
    }

private:
    // ---- Time

    void PassOn() {
        if (!isFrozen_) passed_ = robot_.driver.clock.real;
    }
    void Pass(double seconds) {
        using namespace std::chrono_literals;
        engine::Driver& driver = robot_.driver;
        driver.KeepPace(0);
        for (double passed = 0; passed < seconds; passed += kStep) {
            driver.Step(1, kStep);
            PassOn();
            std::this_thread::sleep_for(10ms);  // for the server's regular tasks
            // The client's clock hardly moves while it waits for answers.
            const NetworkMgr& network = NetworkMgr::Instance();
            for (int i = 0; i < 1000 && (network.HasPending() || network.HasPending(0, -1)); ++i) {
                std::this_thread::sleep_for(1ms);
                driver.Step(1, 0.001);
            }
        }
        driver.KeepPace(kSpeed);
    }

    // ---- Everything that is renewed

    void Begin() {
        robot_.WaitFor("/Canvas/PanelLayer/TutorialPathPanel");
        const std::int64_t self = PlayerRepository::Instance().Get()->UID;
        server_.InWorld(
            [&](server::World& world) { world.developers.insert(world.players.Get(self).account()); });
        tester_.Command({"ChangeCoins 50000", "ChangeGems 1000", "ChangeEXP 20000"});
        tester_.GoHome();
        server_.InWorld([&](server::World& world) {
            const server::Uid leader = world.players.MadeUp("Marisol");
            server::Uid squad = 0;
            server::FoundSquad(world, "Early Birds", leader, squad);
            server::JoinSquad(world, squad, self);
            server::Write(world, leader, squad, "Good morning", 0, 0);
        });
        SignIn();
        tester_.GoHome();
    }

    // Uses up everything that is renewed after some time.
    void UseUp() {
        const std::int64_t self = PlayerRepository::Instance().Get()->UID;
        for (const LuckCatType bank : {LuckCatType::Piggy, LuckCatType::LuckCat, LuckCatType::SubLuckCat})
            if (Braxel::LuckCatService().IsCanGet(bank)) Braxel::LuckCatService().OpenLuckCat(bank);
        robot_.driver.StepSeconds(2);
        server_.InWorld([&](server::World& world) {
            protodata::UserData player = world.players.Get(self);
            player.set_bosstier(1);
            player.set_bossstage(1);
            player.set_bosspuzzle(9);
            player.set_puzzlecd(world.now() + server::kDay);
            player.set_lastgametype(protodata::BOSS);
            player.set_subpuzzleideafillindex(2);
            player.set_refreshpuzzleideafilltime(world.now() + server::kDay);
            world.players.Save(player);
            auto map = world.players.Load<S2C_415_get_map_status>(self);
            for (auto& chapter : *map.mutable_lessonchapterstatemap()) {
                chapter.mutable_value()->set_iscompleted(true);
                for (auto& lesson : *chapter.mutable_value()->mutable_lessonstatemap())
                    lesson.set_value(true);
            }
            for (auto& star : *map.mutable_skillstarchaptermap()) star.set_value(true);
            world.players.Store(self, map);
        });
    }

    void SignIn() {
        const PlayerPtr before = PlayerRepository::Instance().Get();
        Braxel::LoginService().Relogin();
        const auto isIn = [&] {
            return PlayerRepository::Instance().Get() != before &&
                   AccountRepository::Instance().Get().IsLoginComplete && !MonkeyTester::Place().empty();
        };
        if (!robot_.driver.StepUntil(isIn, 60)) throw std::runtime_error("the lobby doesn't come back");
        robot_.driver.StepSeconds(kFirstLook);
    }

    // ---- Screens

    void Open(const Screen& page) {
        tester_.GoHome();
        LobbyPanel::GoTo(PageType::Play);
        page.open();
        robot_.driver.StepSeconds(kFirstLook);
        for (int i = 0; i < 10 && (robot_.FollowTutorial() || robot_.AnswerPanel()); ++i)
            robot_.driver.StepSeconds(1);
    }
    ScreenSnapshot Look(const Screen& page, const std::string& name) {
        robot_.driver.StepSeconds(kFirstLook);
        robot_.driver.TakePicture().Save(plan_.folder / (name + ".png"));
        return ScreenSnapshot::Of(RootsOf(page), robot_.driver);
    }

    // Captures the page that stayed open and then all pages, restarts the client, and captures all again.
    // Returns the number of differences.
    int Compare(const std::vector<Screen>& pages, std::size_t open) {
        isFrozen_ = true;  // the game's state must not change during the comparison
        const auto nameOf = [&](std::size_t page, const char* when) {
            return fmt::format("{}_{}_{}_{}", open, page, pages[page].panel, when);
        };
        std::vector<ScreenSnapshot> before{Look(pages[open], nameOf(open, "open"))}, after;
        for (std::size_t i = 0; i < pages.size(); ++i) {
            Open(pages[i]);
            before.push_back(Look(pages[i], nameOf(i, "old")));
        }
        tester_.GoHome();
        SignIn();
        for (std::size_t i = 0; i < pages.size(); ++i) {
            Open(pages[i]);
            after.push_back(Look(pages[i], nameOf(i, "new")));
        }
        int found = 0;
        const auto tell = [&](const ScreenSnapshot& old, std::size_t page, const char* what) {
            for (const std::string& difference : old.DifferencesTo(after[page])) {
                ++found;
                fmt::print("{} {}, {}: {}\n", what, page, pages[page].panel, difference);
            }
        };
        tell(before.front(), open, "stayed open:");
        for (std::size_t i = 0; i < pages.size(); ++i) tell(before[i + 1], i, "opened later:");
        fmt::print("{} h with page {}, {}: {} differences\n", plan_.hours, open, pages[open].panel, found);
        std::fflush(stdout);
        isFrozen_ = false;
        tester_.GoHome();
        return found;
    }

    const LongStay& plan_;
    std::atomic<double> passed_ = 0;
    bool isFrozen_ = false;
    RunningServer server_;
    Robot robot_;
    MonkeyTester tester_;
};

}  // namespace

bool LongStay::Play() const {
    return Stay(*this).Play();
}
