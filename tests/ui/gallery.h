#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/anim/gif_player.h"
#include "tests/ui/screen.h"

namespace braxel {

// One panel, opened and filled.
struct Shown {
    const char* name;
    std::function<void(engine::Driver&)> open;

    friend void PrintTo(const Shown& shown, std::ostream* out) { *out << shown.name; }
};

// Moving pictures are read in the background, which takes real time.
inline void AwaitMovingPictures(engine::Driver& driver) {
    const auto canvas = engine::Object::FindInScene("/Canvas");
    const auto isLoading = [&] {
        return std::ranges::any_of(canvas->GetAllInChildren<engine::GifPlayer>(), [](const auto& player) {
            return player->State() == engine::GifState::Loading;
        });
    };
    for (int i = 0; canvas && i < 500 && isLoading(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        driver.Step();
    }
}

// Shows it in three shapes of the window. With PICTURES=folder their pictures are saved there.
inline void ShowInThreeShapes(engine::Driver& driver, const Shown& shown) {
    const char* folder = std::getenv("PICTURES");
    for (const glm::ivec2 window : {glm::ivec2(720, 960), glm::ivec2(540, 960), glm::ivec2(540, 1260)}) {
        driver.Resize(window);
        shown.open(driver);
        driver.StepSeconds(0.6);
        AwaitMovingPictures(driver);
        if (folder) {
            driver.TakePicture().Save(std::filesystem::path(folder) /
                                      fmt::format("{}_{}.png", shown.name, window.y * 9 / window.x));
        }
        PanelMgr::Instance().CloseAllPanel();
        PanelMgr::Instance().ClosePanel("LoadingPanel");
    }
    for (const auto& line : driver.Log()) EXPECT_NE(line.level, engine::log::Level::Error) << line.text;
}

}  // namespace braxel
