#pragma once

#include "engine/data/json.h"
#include "framework/config/config_rows.h"
#include "framework/ordered_map.h"
#include "framework/singleton.h"

namespace braxel {

// The game's configuration tables, read once from "JsonData/data.json" on first use. Tables keep the order of
// the file; At(key) throws for a missing key.
class ConfigeMgr : public VuvuSingleton<ConfigeMgr> {
public:
    OrderedMap<int, LevelEXP> m_LevelEXPs;  // by level
    OrderedMap<int, BossBots> m_BossBots;
    OrderedMap<int, RandomName> m_RandomNames;
    OrderedMap<int, ELORank> m_EloRank;
    OrderedMap<int, PieceSkin> m_PieceSkinConfigs;
    OrderedMap<int, HandsSkin> m_HandsSkinConfigs;
    OrderedMap<int, EmoteSkin> m_EmoteSkinConfigs;
    OrderedMap<int, PackageConfig> m_PackageConfigs;
    OrderedMap<std::string, Items> m_Items;
    OrderedMap<int, LevelEXP> m_TrainConfigs;  // the same table for the level-up train, by cid
    OrderedMap<int, AchievementsCup> m_AchievementsCupConfig;
    OrderedMap<int, LiveTimeChance> m_LiveTimeChanceConfig;
    OrderedMap<int, TimeFixEloRange> m_TimeFixEloRangeConfig;
    OrderedMap<int, Countrys> m_CountryConfigs;
    OrderedMap<int, InviteReward> m_InviteRewards;
    OrderedMap<int, LevelRewards> m_LevelRewards;
    OrderedMap<std::string, Puzzle> m_Puzzles;  // by puzzle_id
    OrderedMap<int, BuddyBot> m_BuddyBot;
    OrderedMap<int, General> m_Generals;
    OrderedMap<int, Quest> m_Quest;
    OrderedMap<int, Lesson> m_Lessons;

    // Throws an error that names table and row if anything is missing or invalid.
    void Read(const engine::Json& tables);

private:
    // The error then also names the file.
    void OnInit() override;
};

}  // namespace braxel
