#include "engine/testing/driver.h"

#include <gtest/gtest.h>

#include "engine/app/app.h"
#include "engine/core/main_thread_queue.h"
#include "engine/scene/routine.h"
#include "engine/testing/script.h"
#include "engine/testing/temp_folder.h"
#include "engine/ui/button.h"

namespace engine {
namespace {

class DriverTest : public testing::Test {
protected:
    DriverTest() { Resources::Get().SetRoot(ASSETS); }

    Driver driver;
    std::string trace;
};

// An answer that arrived while the program was hidden must be handled before the elapsed time.
TEST_F(DriverTest, PauseHoldsFramesButNotAnswers) {
    Object& object = Object::Create("request");
    bool answered = false;
    Connections connections;
    connections += App::Get().onPause.Add([&] { trace += "pause "; });
    connections += App::Get().onResume.Add([&] { trace += "resume "; });
    connections += App::Get().onQuit.Add([&] { trace += "quit "; });
    object.Add<Button>().StartRoutine([&]() -> Routine {
        co_await RealSeconds(15);
        trace += answered ? "answered " : "timed out ";
    });

    driver.Step();
    driver.Pause();
    MainThreadQueue::Get().Post([&] { answered = true; });
    const double before = driver.clock.GameTime();
    driver.Step(20, 1);
    driver.Resume();
    EXPECT_EQ(trace, "pause resume answered ");
    EXPECT_LE(driver.clock.GameTime() - before, 1 / 3.0 + 1e-6);

    trace.clear();
    driver.Quit();
    EXPECT_EQ(trace, "pause quit ");
}

TEST_F(DriverTest, TapsOnlyWhatAPlayerCouldTap) {
    Object& canvas = Driver::Build(
        "<object name='Canvas'><Canvas/><image name='yes' size='300 100' sprite='white'><Button/></image>"
        "<image name='cover' size='900 900' position='0 600' sprite='white'/></object>");
    Object& yes = *canvas.Find("yes");
    yes.Get<Button>()->onClick.Add([&] { trace += "yes "; });
    driver.Step();
    driver.Tap("/Canvas/yes");
    EXPECT_EQ(trace, "yes ");

    canvas.Find("cover")->GetRect().SetAnchoredPosition({0, 0});
    EXPECT_THROW(driver.Tap(yes), std::runtime_error);
    yes.SetActive(false);
    EXPECT_THROW(driver.Tap(yes), std::runtime_error);
}

TEST_F(DriverTest, PlaysScripts) {
    const TempFolder folder;
    const std::string file = folder / "script.png";
    Driver::Build(
        "<object name='Canvas'><Canvas/><image name='back' fill='parent' sprite='white' color='#FF0000'>"
        "<Button/></image></object>");
    Driver::Find<Button>("/Canvas/back").onClick.Add([] { Object::Create("opened"); });
    PlayScript(driver, "# a remark\ntap 500 500\nuntil /opened\nresize 270 480\npicture " + file);
    EXPECT_TRUE(std::filesystem::exists(file));
    const Picture picture = driver.TakePicture();
    EXPECT_EQ(picture.size, glm::ivec2(270, 480));
    EXPECT_EQ(picture.At(135, 240), Color(1, 0, 0, 1));
    try {
        PlayScript(driver, "wait 0.1\ntap /nowhere");
        ADD_FAILURE();
    } catch (const std::exception& error) {
        EXPECT_STREQ(error.what(), "line 2, \"tap /nowhere\": there is no object \"/nowhere\"");
    }
}

}  // namespace
}  // namespace engine
