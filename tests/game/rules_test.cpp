#include <gtest/gtest.h>

#include "engine/data/files.h"
#include "framework/config/confige_mgr.h"
#include "player/leagues.h"
#include "player/levels.h"

namespace braxel {
namespace {

class Rules : public testing::Test {
protected:
    Rules() { engine::Folders::Get().data = PROJECT_DIR "/assets"; }
    ~Rules() override { VuvuSingletonMgr::EndAll(); }
};

TEST_F(Rules, LevelsBeginWithTheExperienceOfTheTable) {
    const auto& table = ConfigeMgr::Instance().m_LevelEXPs;
    const int last = GetPlayerMaxLevel();
    for (const auto& [level, row] : table) {
        EXPECT_EQ(GetPlayerLevel(row.need_exp), level);
        EXPECT_EQ(GetPlayerLevel(row.need_exp - 1), std::max(level - 1, 1));
        EXPECT_FLOAT_EQ(GetUpgradeLevelProgress(row.need_exp), level == last ? 1 : 0) << level;
    }
    const int second = table.At(2).need_exp;
    EXPECT_EQ(GetUpgradeLevelProgressString(second - 1), fmt::format("{}/{}", second - 1, second));
    EXPECT_EQ(GetUpgradeLevelProgressString(second), fmt::format("0/{}", table.At(3).need_exp - second));
    const int step = table.At(last).need_exp - table.At(last - 1).need_exp;
    EXPECT_EQ(GetUpgradeLevelProgressString(table.At(last).need_exp + 5),
              fmt::format("{}/{}", step + 5, step));
}

// The table contains the leagues of both modes, one block after the other.
TEST_F(Rules, LeaguesBeginWithTheRatingOfTheTable) {
    for (const auto& [key, league] : ConfigeMgr::Instance().m_EloRank) {
        const auto start = static_cast<float>(league.min_elo);
        EXPECT_EQ(GetRankLevel(start), league.rank);
        EXPECT_EQ(GetMaxEloForRankLevel(league.rank), league.min_elo);
        EXPECT_FLOAT_EQ(GetRankProgress(start), league.rank == 1 ? 1 : 0);
        EXPECT_EQ(IsRankOutOfRange(start), league.rank == 1);
        if (league.rank == 7) continue;
        EXPECT_EQ(GetRankLevel(start - 0.5f), league.rank + 1);
        EXPECT_EQ(GetNextUpgradeElo(start - 0.5f), start);
        EXPECT_NEAR(GetRankProgress(start - 0.5f), 1, 0.01);
        EXPECT_NEAR(GetRankProgress(start - 0.5f, league.rank), 0, 0.01);
    }
    EXPECT_EQ(GetRankName(0.f), "VII");
    EXPECT_EQ(GetRankName(5000.f), "I");
    EXPECT_GT(GetRankProgress(5000, 1), 1);
    EXPECT_LT(GetRankProgress(800, 3), 0);
}

TEST_F(Rules, HeadIconsNameTheirMode) {
    for (const auto type : {protodata::SLOW, protodata::FAST, protodata::BOSS}) {
        EXPECT_EQ(GetGameTypeByHeadIconID(GetHeadIconID(type, 3)), type);
    }
    EXPECT_EQ(GetHeadIconID(protodata::FAST, 3), 200003);
    EXPECT_EQ(GetGameTypeByHeadIconID(0), protodata::BOSS);
    EXPECT_EQ(GetGameTypeByHeadIconID(400000), protodata::SLOW);
}

}  // namespace
}  // namespace braxel
