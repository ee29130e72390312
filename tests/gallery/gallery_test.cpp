// Saves pictures of the engine's features to build/release/gallery. Each template in this folder is a page.
// If one picture isn't enough, a script of the same name takes them (engine/testing/script.h). To show a
// single page: gallery_tests --gtest_filter='*/Text'
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <set>

#include "engine/core/random.h"
#include "engine/data/files.h"
#include "engine/data/resources.h"
#include "engine/platform/window.h"
#include "engine/testing/script.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::vector<std::string> Pages() {
    std::set<std::string> pages;
    for (const auto& file : fs::directory_iterator(GALLERY)) {
        if (file.path().extension() == ".xml") pages.insert(file.path().stem());
    }
    return {pages.begin(), pages.end()};
}

// The resource pack, extended by the folder with the gallery's own files.
class Gallery : public testing::TestWithParam<std::string> {
protected:
    static void SetUpTestSuite() {
        fs::create_directories(root);
        for (const auto& entry : fs::directory_iterator(PACK)) {
            fs::create_symlink(entry.path(), root / entry.path().filename());
        }
        fs::create_symlink(GALLERY, root / "Gallery");
        Resources::Get().SetRoot(root);
        Folders::Get().streamingAssets = root / "StreamingAssets";
        static Window window({"gallery", {1080, 1920}, true});
    }
    static void TearDownTestSuite() { fs::remove_all(root); }

    // Several processes can run pages in parallel.
    static inline const fs::path root = fs::path(testing::TempDir()) / fmt::format("gallery-{}", getpid());
};

TEST_P(Gallery, Shows) {
    Random::Get().Seed(7);
    Driver driver({1080, 1920});
    const fs::path steps = fs::path(GALLERY) / (GetParam() + ".txt");
    fs::create_directories(PICTURES);
    fs::current_path(PICTURES);
    PlayScript(driver,
               "show Gallery/" + GetParam() + "\n" +
                   (fs::exists(steps) ? ReadFile(steps) : "wait 0.5\npicture " + GetParam() + ".png"));
    for (const log::Line& line : driver.Log()) {
        EXPECT_LT(line.level, log::Level::Warning) << line.text;
    }
}

INSTANTIATE_TEST_SUITE_P(Pages, Gallery, testing::ValuesIn(Pages()),
                         [](const auto& page) { return page.param; });

}  // namespace
}  // namespace engine
