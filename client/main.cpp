#include <fmt/format.h>

#include <cstdio>
#include <exception>

#include "academy/screens/academy.h"
#include "academy/tutorial/tutorial_manager.h"
#include "board/board.h"
#include "chess/game/games.h"
#include "client/options.h"
#include "client/scenes.h"
#include "client/services.h"
#include "economy/economy.h"
#include "engine/app/app.h"
#include "engine/app/window.h"
#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "engine/testing/script.h"
#include "framework/config/confige_mgr.h"
#include "framework/config/deployment.h"
#include "framework/files/version_data.h"
#include "lobby/lobby.h"
#include "net/net.h"
#include "player/player.h"
#include "player/screens/accounts/accounts.h"
#include "puzzles/screens/puzzles.h"
#include "social/social.h"
#include "ui/ui.h"

using namespace braxel;

namespace {

void Run(const Options& options) {
    const engine::Folders& folders = engine::Folders::Get();
    if (!engine::Platform::Get().links.Start(folders.persistentData / "links.sock", options.link)) {
        fmt::print("The client runs already.\n");
        return;
    }
    // Whatever is wrong with these files is said before any screen opens.
    Deployment::Load(folders.data / "Config/deployment.json", options.profile);
    ConfigeMgr::Instance();

    // The resources are built with the program.
    VersionData::SetVersionNumber(VersionNumberType::APP, VERSION);
    VersionData::SetVersionNumber(VersionNumberType::Res, VERSION);
    if (!options.developer) VersionData::publishType = VersionPublishType::pub;

    SetServices();
    StartNet();
    StartGames();
    StartPlayer();
    StartSocial();
    StartEconomy();
    StartTutorials();
    StartUI();
    StartAccounts();
    StartLobby();
    StartBoard();
    StartPuzzles();
    StartAcademy();
    SetScenes();
    const auto boot = [] { engine::Scenes::Get().Load("Boot"); };
    if (!options.script) {
        engine::App::Get().Run({.title = "Chess", .headless = options.headless}, boot);
        return;
    }
    engine::Driver driver;
    driver.KeepPace();  // a server answers in its own time
    boot();
    engine::PlayScript(driver, engine::ReadFile(*options.script));
    driver.Quit();
}

}  // namespace

int main(int argc, char** argv) {
    try {
        const Options options = Options::Parse({argv + 1, argv + argc});
        if (options.help) {
            fmt::print("{}", Options::usage);
        } else {
            Run(options);
        }
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "client: {}\n", error.what());
        return 1;
    }
}
