#include "framework/config/confige_mgr.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/data/files.h"
#include "framework/config/config_table.h"

namespace braxel {
namespace {

// Fills the fields of each record, in order, from the given columns.
template <std::size_t... Columns, class K, class Record>
void ReadTable(const engine::Json& tables, const std::string& name, OrderedMap<K, Record>& records,
               K Record::*key, bool (*isSkipped)(const ConfigRow&) = nullptr) {
    records.Clear();
    std::size_t number = 0;
    for (const engine::Json& cells : FindRows(tables, name)) {
        const ConfigRow row(cells, name, ++number);
        if (!cells.is_array()) row.Fail("is not a list of cells");
        if (isSkipped && isSkipped(row)) continue;
        const Record record{row[Columns]...};
        if (!records.Add(record.*key, record)) row.Fail(fmt::format("the key {} appears twice", record.*key));
    }
}

bool HasNoLevel(const ConfigRow& row) {
    return row[0].IsBlank() || row[1].IsBlank() || row[2].IsBlank();
}

bool IsEmpty(const ConfigRow& row) {
    return row.IsEmpty();
}

}  // namespace

void ConfigeMgr::OnInit() {
    const auto file = engine::Folders::Get().data / "JsonData/data.json";
    const engine::Json tables = engine::ReadJson(file);
    try {
        Read(tables);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
}

void ConfigeMgr::Read(const engine::Json& tables) {
    ReadTable<0, 1, 2>(tables, "LevelEXP", m_LevelEXPs, &LevelEXP::level, HasNoLevel);
    ReadTable<0, 1, 2, 3, 4, 5, 6>(tables, "LevelEXP", m_TrainConfigs, &LevelEXP::cid, HasNoLevel);
    for (auto& [cid, stop] : m_TrainConfigs) --stop.level;
    ReadTable<0, 1, 2, 3, 5>(tables, "BossBots", m_BossBots, &BossBots::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12>(tables, "PieceSkin", m_PieceSkinConfigs,
                                                        &PieceSkin::cid, IsEmpty);
    ReadTable<0, 1, 2, 3, 4, 5>(tables, "HandsSkin", m_HandsSkinConfigs, &HandsSkin::cid);
    ReadTable<0, 1, 2, 3, 4>(tables, "EmoteSkin", m_EmoteSkinConfigs, &EmoteSkin::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6, 7, 8, 9>(tables, "PackageConfig", m_PackageConfigs, &PackageConfig::cid);
    ReadTable<0, 1>(tables, "Items", m_Items, &Items::cid);
    ReadTable<0, 1>(tables, "AchievementsCup", m_AchievementsCupConfig, &AchievementsCup::cid);
    ReadTable<0, 1>(tables, "RandomName", m_RandomNames, &RandomName::cid);
    ReadTable<0, 1, 2, 3>(tables, "ELORank", m_EloRank, &ELORank::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6>(tables, "LiveTimeChance", m_LiveTimeChanceConfig, &LiveTimeChance::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6, 7, 8, 9>(tables, "TimeFixEloRange", m_TimeFixEloRangeConfig,
                                            &TimeFixEloRange::cid);
    ReadTable<0, 1, 2>(tables, "Countrys", m_CountryConfigs, &Countrys::cid);
    ReadTable<0, 1, 2, 3>(tables, "InviteReward", m_InviteRewards, &InviteReward::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6, 7>(tables, "LevelRewards", m_LevelRewards, &LevelRewards::cid);
    ReadTable<0, 1, 2, 3, 4>(tables, "Puzzle", m_Puzzles, &Puzzle::puzzle_id);
    ReadTable<0, 1, 2, 3, 4, 5>(tables, "BuddyBot", m_BuddyBot, &BuddyBot::cid);
    ReadTable<0, 1, 2>(tables, "General", m_Generals, &General::cid);
    ReadTable<0, 2, 3, 6, 7>(tables, "Quest", m_Quest, &Quest::cid);
    ReadTable<0, 1, 2, 3, 4, 5, 6>(tables, "Lesson", m_Lessons, &Lesson::cid);
}

}  // namespace braxel
