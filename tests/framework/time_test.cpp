#include <gtest/gtest.h>

#include "framework/time_mgr.h"

namespace braxel {
namespace {

using namespace std::chrono_literals;

TEST(ServerClock, KeepsItsPaceWhenTheDateJumps) {
    engine::ManualClock clock;
    TimeMgr time;
    clock.Advance(0.5);
    EXPECT_EQ(time.TimeStamp(), 1'800'000'000);

    time.SetTime(900);
    time.SetTime(1000);
    time.SetTime(950);  // a delayed message
    clock.Advance(2.9);
    clock.wall += 24h;
    EXPECT_EQ(time.TimeStamp(), 1002);
    EXPECT_EQ(time.Now(), engine::WallTime(1002900ms));
    EXPECT_EQ(time.GetOffestSeconds(1092), 90);
    EXPECT_EQ(time.GetOffestSeconds(992), -10);
    EXPECT_EQ(time.GetTimeSpan(0), 1002900ms);
}

}  // namespace
}  // namespace braxel
