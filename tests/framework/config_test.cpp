#include <gtest/gtest.h>

#include "framework/config/confige_mgr.h"
#include "framework/config/deployment.h"

namespace braxel {
namespace {

// The minimum that can be read: all tables, without rows.
engine::Json EmptyTables() {
    engine::Json tables;
    for (const char* name :
         {"LevelEXP",       "BossBots",        "PieceSkin",       "HandsSkin",    "EmoteSkin",
          "PackageConfig",  "Items",           "AchievementsCup", "RandomName",   "ELORank",
          "LiveTimeChance", "TimeFixEloRange", "Countrys",        "InviteReward", "LevelRewards",
          "Puzzle",         "BuddyBot",        "General",         "Quest",        "Lesson"}) {
        tables[name]["data"] = engine::Json::array();
    }
    return tables;
}

TEST(Configuration, ReadsByPositionInTheFilesOrder) {
    engine::Json tables = EmptyTables();
    tables["LevelEXP"]["data"] = engine::Json::parse(
        R"([[7, 3, 250, 1, 10, 2, "20"], [9, 1, "", 0, 0, 0, 0], [8, "2", "+100", 1, 10, 2, 20]])");
    tables["PieceSkin"]["data"] = engine::Json::parse(
        R"([[], [0, 400001, "Oak", "W", 0, 1, "0.5", 0, -1, 0.85, "a", "b", "c", null]])");
    tables["BossBots"]["data"] = engine::Json::parse(R"([[1, "Ann", 2, 3, null, "1200.5"]])");
    ConfigeMgr config;
    config.Read(tables);

    EXPECT_EQ(config.m_LevelEXPs.Keys(), (std::vector{3, 2}));
    EXPECT_EQ(config.m_TrainConfigs.Keys(), (std::vector{7, 8}));
    EXPECT_EQ(config.m_TrainConfigs.At(8).level, 1);
    EXPECT_EQ(config.m_TrainConfigs.At(7).Item_2_quantity, 20);
    EXPECT_FLOAT_EQ(config.m_PieceSkinConfigs.At(0).scale, 0.85f);
    EXPECT_FLOAT_EQ(config.m_BossBots.At(1).now_elo, 1200.5f);
    EXPECT_THROW(config.m_BossBots.At(2), std::out_of_range);
}

TEST(Configuration, SaysWhatIsWrongAndWhere) {
    const struct {
        const char* rows;
        const char* problem;
    } cases[] = {
        {"[[1, 2, 3, 4], [1, 2, 3, 4]]", "table InviteReward, row 2: the key 1 appears twice"},
        {"[[1, 2, 3]]", "table InviteReward, row 1: column 3 is missing"},
        {"[[1, null, 3, 4]]", "table InviteReward, row 1: column 1 contains neither text nor a number"},
        {"[[1, 2.5, 3, 4]]", "table InviteReward, row 1: \"2.5\" in column 1 is not a valid int"},
        {"[[99999999999, 2, 3, 4]]",
         "table InviteReward, row 1: \"99999999999\" in column 0 is not a valid int"},
        {"{}", "table InviteReward is missing or has no \"data\""},
    };
    for (const auto& [rows, problem] : cases) {
        engine::Json tables = EmptyTables();
        tables["InviteReward"]["data"] = engine::Json::parse(rows);
        try {
            ConfigeMgr().Read(tables);
            ADD_FAILURE() << rows;
        } catch (const std::exception& error) {
            EXPECT_STREQ(error.what(), problem);
        }
    }
}

TEST(Deployment, EveryProfileIsComplete) {
    const std::string file = std::string(ASSETS) + "/Config/deployment.json";
    const engine::Json content = engine::ReadJson(file);
    for (const auto& [profile, settings] : content.at("profiles").items())
        Deployment::Load(file, profile, "https://chess.example");
    Deployment::Load(file, "remote", "https://chess.example");
    EXPECT_EQ(Deployment::Get().Setting("gate"), "https://chess.example/GET");
    EXPECT_THROW(Deployment::Load(file, "remote"), std::runtime_error);
    EXPECT_THROW(Deployment::Load(file, "elsewhere"), std::runtime_error);
    EXPECT_THROW(Deployment::Get().Setting("gaet"), std::out_of_range);
}

}  // namespace
}  // namespace braxel
