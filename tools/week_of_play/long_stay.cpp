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
#include "net/account_repository.h"
#include "net/login/login_service.h"
#include "net/network_mgr.h"
#include "player/player_repository.h"
#include "protocol/map.pb.h"
#include "server/app/server.h"
#include "server/chat/chat.h"
#include "server/squads/squads.h"
#include "server/trades/trades.h"
#include "social/screens/squads/squad_ctrl.h"
#include "social/screens/squads/squad_rank_panel.h"
#include "social/screens/trades/squad_trade_panel.h"
#include "social/squads/squad_service.h"
#include "tools/monkey_tester/monkey_tester.h"
#include "tools/monkey_tester/stale_screens.h"

using namespace braxel;
using engine::ScreenSnapshot;
using protodata::S2C_415_get_map_status;

namespace {

constexpr int kSpeed = 8;         // while the screens are compared
constexpr double kStep = 120;     // seconds per step while the client is left alone
constexpr double kFirstLook = 3;  // seconds for the opening animations of a screen
constexpr const char* kLobby = "LobbyPanel";
constexpr glm::ivec2 kWindow(360, 900);  // the tallest format, which shows the most of each page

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
    for (const PageType page : {PageType::Play, PageType::Market, PageType::Stuff, PageType::Squad})
        pages.push_back({kLobby, [=] { LobbyPanel::GoTo(page); }});
    pages.push_back({kLobby, [] { LobbyPanel::Instance->EnterAcademy(); }});
    pages.push_back({kLobby, [] {
                         LobbyPanel::GoTo(PageType::Squad);
                         SquadCtrl::Instance->m_TopSquadListCtrl->OpenSquad(OwnSquad()->uid());
                     }});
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
          robot_(plan.folder, server_.server.GatePort(), kWindow, kSpeed),
          tester_(robot_, 1) {
        engine::FrameLoop::Get().Attach(engine::FrameStep::Begin, "the server's time", [this] { PassOn(); });
    }

    bool Play() {
        Begin();
        for (const Screen& page : pages_) Open(page);  // completes the tutorials, which come only once
        int found = 0;
        const std::size_t count = std::min(pages_.size(), static_cast<std::size_t>(plan_.screens));
        for (std::size_t i = 0; i < count; ++i) {
            UseUp();
            SignIn();
            Open(pages_[i]);
            if (plan_.isMinimised) robot_.driver.Pause();
            Pass(plan_.hours * 3600.0);
            if (plan_.isMinimised) robot_.driver.Resume();
            found += Compare(i);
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
            const server::Uid leader = world.players.Simulated("Marisol");
            server::Uid squad = 0;
            server::FoundSquad(world, "Early Birds", leader, squad);
            server::JoinSquad(world, squad, self);
            world.squads.AddHearts(squad, self, 1);  // squads remove silent members that earn no hearts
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

    // Closes cards directly: the tester's taps could change something, such as accept a friend.
    void GoHome() {
        for (const Screen& page : pages_)
            if (std::string_view(page.panel) != kLobby) PanelMgr::Instance().ClosePanel(page.panel);
        tester_.GoHome();
    }
    void Open(const Screen& page) {
        GoHome();
        LobbyPanel::GoTo(PageType::Play);
        page.open();
        robot_.driver.StepSeconds(kFirstLook);
        for (int i = 0; i < 10 && (robot_.FollowTutorial() || robot_.AnswerPanel()); ++i)
            robot_.driver.StepSeconds(1);
    }

    // Captures the page that stayed open, and the first time all other pages as well. Then restarts the
    // client, and captures them again. Returns the number of differences.
    int Compare(std::size_t open) {
        isFrozen_ = true;  // the game's state must not change during the comparison
        struct Look {
            const char* when;
            std::size_t page;
            ScreenSnapshot old;
        };
        const auto capture = [&](std::size_t page, const char* when) {
            robot_.driver.StepSeconds(kFirstLook);
            const std::string name = fmt::format("{}_{}_{}_{}.png", open, page, pages_[page].panel, when);
            robot_.driver.TakePicture().Save(plan_.folder / name);
            return ScreenSnapshot::Of(RootsOf(pages_[page]), robot_.driver);
        };
        std::vector<Look> looks{{"stayed open", open, capture(open, "open")}};
        for (std::size_t i = 0; open == 0 && i < pages_.size(); ++i) {
            Open(pages_[i]);
            looks.push_back({"opened later", i, capture(i, "old")});
        }
        GoHome();
        SignIn();
        int found = 0;
        for (const Look& look : looks) {
            Open(pages_[look.page]);
            for (const std::string& difference : look.old.DifferencesTo(capture(look.page, "new"))) {
                if (IsRead(difference)) continue;
                ++found;
                fmt::print("{}: {}, {}: {}\n", look.when, look.page, pages_[look.page].panel, difference);
            }
        }
        fmt::print("{} h with page {}, {}: {} differences\n", plan_.hours, open, pages_[open].panel, found);
        std::fflush(stdout);
        isFrozen_ = false;
        GoHome();
        return found;
    }
    // Looking at a page removes the red dot that announces its news.
    static bool IsRead(const std::string& difference) {
        return difference.find(": red_dot ") != difference.npos && difference.ends_with("gone in a new one");
    }

    const LongStay& plan_;
    const std::vector<Screen> pages_ = Pages();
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
