#include <fmt/format.h>

#include <cstdio>
#include <exception>

#include "client/options.h"
#include "client/start.h"
#include "engine/app/app.h"
#include "engine/app/window.h"
#include "engine/data/files.h"
#include "engine/data/resources.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "engine/testing/script.h"
#include "framework/files/version_data.h"

using namespace braxel;

namespace {

void Run(const Options& options) {
    const engine::Folders& folders = engine::Folders::Get();
    engine::Links& links = engine::Platform::Get().links;
    links.onSecondStart = &engine::Window::ComeToFront;
    if (!links.Start(folders.persistentData / "links.sock", options.link)) {
        fmt::print("The client runs already.\n");
        return;
    }
    if (!options.developer) VersionData::publishType = VersionPublishType::pub;
    StartClient(folders.data / "Config/deployment.json", options.profile);
    const auto boot = [] { engine::Scenes::Get().Load("Boot"); };
    if (!options.script) {
        const auto icon = engine::Resources::Get().Root() /
                          "Sprites/UISprite/Notification/ic_onesignal_large_icon_default.png";
        engine::App::Get().Run({.title = "Torvane", .headless = options.headless, .icon = icon}, boot);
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
        Run(Options::Parse(argc, argv));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "client: {}\n", error.what());
        return 1;
    }
}
