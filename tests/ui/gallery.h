#pragma once

#include <fmt/format.h>

#include <cstdlib>

#include "tests/ui/screen.h"

namespace braxel {

// One panel, opened and filled.
struct Shown {
    const char* name;
    std::function<void(engine::Driver&)> open;

    friend void PrintTo(const Shown& shown, std::ostream* out) { *out << shown.name; }
};

// Shows it in three shapes of the window. With PICTURES=folder their pictures are saved there.
inline void ShowInThreeShapes(engine::Driver& driver, const Shown& shown) {
    const char* folder = std::getenv("PICTURES");
    for (const glm::ivec2 window : {glm::ivec2(720, 960), glm::ivec2(540, 960), glm::ivec2(540, 1260)}) {
        driver.Resize(window);
        shown.open(driver);
        driver.StepSeconds(0.6);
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
