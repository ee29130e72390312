#include <gtest/gtest.h>

#include "framework/time_mgr.h"
#include "ui/kit/number_text.h"
#include "ui/kit/time_module_util.h"

namespace braxel {
namespace {

TEST(Texts, Durations) {
    const struct {
        std::int64_t seconds;
        const char *exact, *simple;
    } cases[] = {{-5, "<color=red>00s</color>", "0s"},
                 {15, "<color=red>15s</color>", "15s"},
                 {16, "16s", "16s"},
                 {119, "1m 59s", "1m"},
                 {3600, "1h 00m", "1h"},
                 {90061, "1d 01h", "1d"}};
    for (const auto& c : cases) {
        EXPECT_EQ(TimeModuleUtil::SecondsToShortHMS(c.seconds), c.exact);
        EXPECT_EQ(TimeModuleUtil::SecondsToSimpleTime(c.seconds), c.simple);
    }
}

TEST(Texts, HowLongAgo) {
    const std::int64_t now = TimeMgr::Instance().TimeStamp();
    const struct {
        std::int64_t ago;
        const char* text;
    } cases[] = {{now, "Online"},  {-100, "Online"},          {59, "Online"},         {60, "1m ago"},
                 {7205, "2h ago"}, {86400 * 364, "364d ago"}, {86400 * 400, "1y ago"}};
    for (const auto& c : cases) EXPECT_EQ(TimeModuleUtil::SetTimeStampToAgo(now - c.ago), c.text) << c.ago;
}

TEST(Texts, Amounts) {
    const struct {
        std::int64_t amount;
        const char* text;
    } cases[] = {{9999, "9,999"},     {10000, "10k"},        {10050, "10k"},         {12345, "12.3k"},
                 {123456, "123k"},    {999999, "999k"},      {1050000, "1.05m"},     {1500000, "1.5m"},
                 {999999999, "999m"}, {1000000000, "1000m"}, {12345678901, "12345m"}};
    for (const auto& c : cases) EXPECT_EQ(ToItemNumString(c.amount), c.text);
    EXPECT_EQ(ToKNumString(999), "999");
    EXPECT_EQ(ToKNumString(1999), "1k");
}

}  // namespace
}  // namespace braxel
