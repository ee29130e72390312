/*
 * Covers analytics, log uploads and work passed between threads, all of which finish later than
 * the call that starts them. Tests step the driver until a result arrives, or wait on a promise
 * for background work. The fixture ends the singletons before its driver and folder go away.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <future>

#include "engine/data/files.h"
#include "engine/platform/platform.h"
#include "engine/testing/driver.h"
#include "engine/testing/temp_folder.h"
#include "framework/services/analytic_mgr.h"
#include "framework/services/fire_base_mgr.h"
#include "framework/thread_manager.h"

namespace braxel {
namespace {

class Services : public testing::Test {
protected:
    ~Services() override { VuvuSingletonMgr::EndAll(); }

    engine::Driver driver;
    const engine::TempFolder root;
};

TEST_F(Services, EventsAreSentOnceTheGateIsOpen) {
    engine::Platform::Get().analytics->WriteTo(root / "events");
    LocalPlayer::Get().uid = 42;
    LocalPlayer::Get().tutorialPath = TutorialPathType::Pvp;
    // Sent before the start has finished, this event is dropped and not kept for later, so no _01
    // may appear.
    AnalyticMgr::LogTutorialEvent(TutorialPathType::Pvp, 1);
    bool isStarted = false;
    FireBaseMgr::Instance().Start([&] { isStarted = true; });
    ASSERT_TRUE(driver.StepUntil([&] { return isStarted; }));

    // Step numbers are filled up to two digits, so 9 becomes 09, while 123 stays whole. The Learn
    // event is refused because the player is on the Pvp path.
    AnalyticMgr::LogTutorialEvent(TutorialPathType::Pvp, 9);
    AnalyticMgr::LogTutorialEvent("Boss", 123);
    AnalyticMgr::LogTutorialEvent(TutorialPathType::Learn, 2);
    const std::string sent = engine::ReadFile(root / "events");
    EXPECT_THAT(sent, testing::AllOf(testing::HasSubstr("v15_PvP_09"), testing::HasSubstr("v15_Boss_123"),
                                     testing::HasSubstr("42"), testing::Not(testing::HasSubstr("_01")),
                                     testing::Not(testing::HasSubstr("Map"))));
    EXPECT_TRUE(driver.Logged("Current path type is Pvp, trying to log for Learn"));
    // Stops writing to the folder before the fixture removes it.
    engine::Platform::Get().analytics->WriteTo({});
}

TEST_F(Services, AnUploadAlwaysReportsItsResult) {
    engine::Platform::Get().cloudFiles = std::make_unique<engine::CloudFiles>(root / "cloud");
    engine::ReplaceFile(root / "log", "tokens sent\nToken=12, \"token\": \"34\" again\nno token");
    LocalPlayer::Get().accountName = "Ann/?";
    LocalPlayer::Get().uid = 42;
    // The missing file comes first and leaves nothing behind, so the cloud folder holds a single
    // file when it is read below.
    for (const char* file : {"missing", "log"}) {
        std::optional<bool> arrived;
        FireBaseMgr::Instance().UploadFile(root / file, nullptr, [&](bool result) { arrived = result; });
        EXPECT_FALSE(arrived) << "the result must not arrive during the call";
        ASSERT_TRUE(driver.StepUntil([&] { return arrived.has_value(); }));
        EXPECT_EQ(*arrived, std::string(file) == "log");
    }
    const auto sent = *std::filesystem::directory_iterator(root / "cloud");
    // The slash and the question mark each become an underscore, and a third one separates the
    // name from 42.
    EXPECT_THAT(sent.path().filename(), testing::StartsWith("Ann___42_"));
    // Only values that follow a token are masked; the plain words "tokens sent" and "no token"
    // stay.
    EXPECT_EQ(engine::ReadFile(sent), "tokens sent\nToken=***, \"token\": \"***\" again\nno token");
}

TEST_F(Services, ServerNewsBeforeTheLoginIsDropped) {
    std::vector<int> ran;
    ThreadManager::ExecuteOnMainThreadAndCheckLogin([&] { ran.push_back(1); });
    ThreadManager::isLoginComplete = true;
    ThreadManager::ExecuteOnMainThreadAndCheckLogin([&] { ran.push_back(2); });
    // The exception is logged under the given label and does not keep the next action from
    // running.
    ThreadManager::ExecuteOnMainThread([] { throw std::runtime_error("broken"); }, "chat page");
    ThreadManager::ExecuteOnMainThread([&] { ran.push_back(3); });
    driver.Step(2);
    // The flag is static, so it is put back for the tests that follow.
    ThreadManager::isLoginComplete = false;
    EXPECT_EQ(ran, (std::vector{2, 3}));
    EXPECT_TRUE(driver.Logged("chat page"));
}

TEST_F(Services, FailingBackgroundWorkLeavesRoomForMore) {
    // If failed jobs kept their places, the last one might never start and the wait below would
    // not end.
    for (int i = 0; i < 20; ++i) ThreadManager::RunAsync([] { throw std::runtime_error("broken"); });
    std::promise<void> ran;
    ThreadManager::RunAsync([&] { ran.set_value(); });
    ran.get_future().wait();
}

}  // namespace
}  // namespace braxel
