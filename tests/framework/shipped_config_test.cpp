/*
 * Reads the shipped data file and checks how its rows relate: keys without gaps, thresholds that
 * rise, and rewards that name existing items. Many loops carry a value from one row to the next,
 * so the order of the rows is itself being tested. The messages name the row that breaks a rule.
 * The last test loads the profiles of the deployment file instead.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "framework/config/confige_mgr.h"
#include "framework/config/deployment.h"

// What the code of the game expects of the shipped tables without checking it again.

namespace braxel {
namespace {

using testing::Contains;
using testing::Key;

class ShippedConfig : public testing::Test {
protected:
    // The test framework builds a new fixture for each test, so each one reads the file into a
    // config of its own.
    ShippedConfig() { config.Read(engine::ReadJson(std::string(ASSETS) + "/JsonData/data.json")); }

    // Coins, gems, experience, or shards of a skin that exists.
    bool IsItem(int id) const {
        const auto isSkin = [id](const auto& row) { return row.second.skin_id == id; };
        return id == 100001 || id == 200001 || id == 300001 ||
               std::ranges::any_of(config.m_PieceSkinConfigs, isSkin) ||
               std::ranges::any_of(config.m_HandsSkinConfigs, isSkin) ||
               std::ranges::any_of(config.m_EmoteSkinConfigs, isSkin);
    }
    void ExpectReward(int item, int amount) const {
        EXPECT_TRUE(IsItem(item)) << item;
        EXPECT_GT(amount, 0) << item;
    }

    ConfigeMgr config;
};

// The expected key grows by one with each row, so both gaps and a wrong order fail: keys 1, 2, 4
// from 1 fail at 4, where 3 is expected. An empty table passes.
template <class Table>
void ExpectKeysFrom(int first, const Table& table) {
    for (const auto& [cid, row] : table) EXPECT_EQ(cid, first++);
}

TEST_F(ShippedConfig, LevelsAndTrainStopsFollowEachOther) {
    ASSERT_GE(config.m_LevelEXPs.Count(), 2u);
    ExpectKeysFrom(1, config.m_LevelEXPs);
    // Starts below zero so that the first level, which needs 0 experience, passes the strict
    // comparison.
    int needed = -1;
    for (const auto& [level, row] : config.m_LevelEXPs) {
        EXPECT_GT(row.need_exp, needed) << "level " << level;
        needed = row.need_exp;
    }
    EXPECT_EQ(config.m_LevelEXPs.At(1).need_exp, 0);

    // The first key may be any number here; only the ones after it must follow without gaps.
    ExpectKeysFrom(config.m_TrainConfigs.begin()->first, config.m_TrainConfigs);
    for (const auto& [cid, stop] : config.m_TrainConfigs) {
        ExpectReward(stop.Item_1, stop.item_1_quantity);
        ExpectReward(stop.Item_2, stop.Item_2_quantity);
    }
}

TEST_F(ShippedConfig, LeaguesRiseFromTheLowestAndHaveBots) {
    ExpectKeysFrom(0, config.m_EloRank);
    std::map<std::string, std::vector<ELORank>> leagues;
    // Rows keep their order within each game type, which the checks by index below rely on.
    for (const auto& [cid, row] : config.m_EloRank) leagues[row.game_type].push_back(row);
    ASSERT_THAT(leagues, testing::ElementsAre(Key("Fast"), Key("Slow")));
    for (const auto& [type, rows] : leagues) {
        // Stops the test here when rows are missing, since the checks below read the first row and
        // count ranks down from 7.
        ASSERT_EQ(rows.size(), 7u);
        EXPECT_EQ(rows.front().min_elo, 0);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            // The ranks run against the rating: the first row has rank 7 and starts at 0, the
            // seventh has rank 1 and the highest minimum.
            EXPECT_EQ(rows[i].rank, 7 - static_cast<int>(i));
            EXPECT_TRUE(i == 0 || rows[i].min_elo > rows[i - 1].min_elo) << i;
            // Exactly one range must match each pair of rank and game type; both a missing and a
            // doubled one fail.
            EXPECT_EQ(std::ranges::count_if(config.m_TimeFixEloRangeConfig,
                                            [&](const auto& range) {
                                                return range.second.rank == rows[i].rank &&
                                                       range.second.game_type == type;
                                            }),
                      1);
        }
    }
}

TEST_F(ShippedConfig, BossesCountDownAndEachHasItsStages) {
    // Rows must come as 7 down to 1 while the rating rises, so boss 1 is the strongest. Ending at
    // 0 shows that there were seven.
    int tier = 7;
    float elo = 0;
    for (const auto& [cid, boss] : config.m_BossBots) {
        EXPECT_EQ(cid, tier--);
        EXPECT_GT(boss.now_elo, elo);
        elo = boss.now_elo;
    }
    EXPECT_EQ(tier, 0);

    // Counts the puzzles of each tier and stage in the order of the rows. The second puzzle of
    // tier 3, stage 1 must therefore have the id 3_1_2.
    std::map<std::pair<int, int>, int> lastOfStage;
    for (const auto& [id, puzzle] : config.m_Puzzles) {
        // The number that players see is part of the id.
        const int number = ++lastOfStage[{puzzle.tier, puzzle.stage}];
        EXPECT_EQ(id, fmt::format("{}_{}_{}", puzzle.tier, puzzle.stage, number));
        EXPECT_GT(puzzle.win_min, 0) << id;
    }
    // Each stage above 1 needs the one before it. Together with the check for stage 1 of each tier
    // below, this rules out gaps.
    for (const auto& [stage, last] : lastOfStage) {
        EXPECT_TRUE(stage.second == 1 || lastOfStage.contains({stage.first, stage.second - 1}));
    }
    for (tier = 1; tier <= 7; ++tier) EXPECT_THAT(lastOfStage, Contains(Key(std::pair(tier, 1))));
}

TEST_F(ShippedConfig, TimeControlsCoverEveryWayToPlay) {
    std::set<std::string> modes;
    for (const auto& [cid, row] : config.m_LiveTimeChanceConfig) {
        modes.insert(row.mode);
        EXPECT_GT(row.time, 0) << cid;
    }
    // Further modes are allowed; only these three have to be present.
    EXPECT_THAT(modes, testing::IsSupersetOf({"FriendLive", "FriendTurn", "Squad"}));
    // These six rows are looked up by number, so each of them must exist and belong to play with a
    // friend.
    for (int cid = 9; cid <= 14; ++cid)
        EXPECT_TRUE(config.m_LiveTimeChanceConfig.At(cid).mode.starts_with("Friend"));
    EXPECT_GE(config.m_BuddyBot.Count(), 2u);
    ExpectKeysFrom(0, config.m_BuddyBot);
}

// Rows of one skin stand in the order of their phases, from 1, and never unlock earlier than the one before.
template <class Table>
void ExpectPhases(const Table& skins, int firstId) {
    // A skin seen for the first time starts with zeros, so its first row must have phase 1 and may
    // not unlock below 0.
    std::map<int, std::pair<int, int>> last;
    for (const auto& [cid, row] : skins) {
        // With 400001 as the first id, the last one allowed is 499999, which keeps piece skins
        // apart from hand skins.
        EXPECT_TRUE(row.skin_id >= firstId && row.skin_id < firstId + 99'999) << cid;
        // These are references into the map, so assigning to them below stores the row for the
        // next comparison.
        auto& [phase, unlock] = last[row.skin_id];
        EXPECT_EQ(row.unlock_phase, phase + 1) << cid;
        EXPECT_GE(row.unlock, unlock) << cid;
        phase = row.unlock_phase, unlock = row.unlock;
    }
}

TEST_F(ShippedConfig, SkinsHaveTheirPhasesAndTheFirstOnesExist) {
    ExpectPhases(config.m_PieceSkinConfigs, 400001);
    ExpectPhases(config.m_HandsSkinConfigs, 500001);
    for (const auto& [cid, row] : config.m_PieceSkinConfigs) {
        EXPECT_TRUE(row.color == "W" || row.color == "B") << cid;
        EXPECT_GT(row.scale, 0) << cid;
    }
    for (const auto& [cid, row] : config.m_HandsSkinConfigs)
        EXPECT_NE(row.path.find('\\'), row.path.npos) << cid;
    // Both tables can share one map because their id ranges do not overlap. A skin without rows
    // counts as 0 and fails below.
    std::map<int, int> phases;
    for (const auto& [cid, row] : config.m_PieceSkinConfigs) ++phases[row.skin_id];
    for (const auto& [cid, row] : config.m_HandsSkinConfigs) ++phases[row.skin_id];
    EXPECT_GE(phases[400001], 1);
    EXPECT_GE(phases[400002], 1);
    // Phases have no gaps, as checked above, so four rows mean that phases 1 to 4 exist.
    EXPECT_GE(phases[500001], 4);
    for (const auto& [cid, row] : config.m_EmoteSkinConfigs)
        EXPECT_TRUE(row.skin_id > 600000 && row.skin_id < 700000);
}

TEST_F(ShippedConfig, RewardsPayWhatExists) {
    for (const auto& [cid, row] : config.m_InviteRewards) ExpectReward(row.item_id, row.amount);
    // All three reward slots of a level must be filled; an empty one fails as an unknown item.
    for (const auto& [cid, row] : config.m_LevelRewards) {
        ExpectReward(row.Item_1_id, row.Item_1_quantity);
        ExpectReward(row.Item_2_id, row.Item_2_quantity);
        ExpectReward(row.Item_3_id, row.Item_3_quantity);
    }
    for (const auto& [cid, row] : config.m_PackageConfigs) {
        EXPECT_GT(cid, 800000);
        // Equal bounds are allowed and give a fixed amount.
        EXPECT_LE(row.chips_min, row.chips_max) << cid;
        EXPECT_FALSE(row.image.empty()) << cid;
    }
    EXPECT_TRUE(config.m_PackageConfigs.ContainsKey(800013)) << "the reward for joining a squad";
    for (const auto& [cid, row] : config.m_Quest) EXPECT_TRUE(row.amount > 0 && !row.text.empty()) << cid;
    EXPECT_GT(config.m_Generals.At(16).value, 0) << "the price of a further nickname";
}

TEST_F(ShippedConfig, NamesAndLessonsCanBeDrawnByNumber) {
    // Without gaps from 1 on, a number between 1 and the count of names finds a row.
    ExpectKeysFrom(1, config.m_RandomNames);
    for (const auto& [cid, row] : config.m_RandomNames) {
        // The length is counted in bytes, so a letter outside ASCII takes up more than one of the
        // 12.
        EXPECT_TRUE(row.name.size() >= 3 && row.name.size() <= 12) << row.name;
    }
    EXPECT_TRUE(config.m_Lessons.ContainsKey(1));
    std::set<std::string> codes;
    // Inserting reports false for a name that is already in the set, so a repeated country fails
    // with its name.
    for (const auto& [cid, row] : config.m_CountryConfigs)
        EXPECT_TRUE(codes.insert(row.name).second) << row.name;
}

TEST(ShippedDeployment, EveryProfileHasEverySetting) {
    const std::string file = std::string(ASSETS) + "/Config/deployment.json";
    const engine::Json content = engine::ReadJson(file);
    // Loading is the check itself: an exception that escapes from any profile fails the test.
    for (const auto& [profile, settings] : content.at("profiles").items()) Deployment::Load(file, profile);
    EXPECT_THROW(Deployment::Load(file, "elsewhere"), std::runtime_error);
    // An unknown name must raise an exception instead of giving an empty setting.
    EXPECT_THROW(Deployment::Get().Setting("gaet"), std::out_of_range);
}

}  // namespace
}  // namespace braxel
