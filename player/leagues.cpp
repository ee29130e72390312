#include "player/leagues.h"

#include <array>
#include <limits>

#include "framework/config/confige_mgr.h"

namespace braxel {

using protodata::GameType;

namespace {

constexpr std::array<const char*, 7> kRankNames = {"I", "II", "III", "IV", "V", "VI", "VII"};
constexpr int kIconsOfMode = 100000;

// The table lists the leagues of both modes one after the other, with the same ratings.
const OrderedMap<int, ELORank>& Leagues() {
    return ConfigeMgr::Instance().m_EloRank;
}

// The first league that the rating hasn't reached, and the one before it.
struct LeagueStep {
    const ELORank* from = nullptr;
    const ELORank* to = nullptr;
};
LeagueStep NextStep(float rating) {
    LeagueStep step;
    for (const auto& [key, league] : Leagues()) {
        step.from = std::exchange(step.to, &league);
        if (static_cast<float>(league.min_elo) > rating) return step;
    }
    return {};
}

float Progress(float rating, const ELORank& from, const ELORank& to) {
    return (rating - static_cast<float>(from.min_elo)) / static_cast<float>(to.min_elo - from.min_elo);
}

const ELORank* FindLeague(int rankLevel) {
    for (const auto& [key, league] : Leagues()) {
        if (league.rank == rankLevel) return &league;
    }
    return nullptr;
}

}  // namespace

std::string GetRankName(int level) {
    return level >= 1 && level <= 7 ? kRankNames[static_cast<std::size_t>(level) - 1] : kRankNames.back();
}

std::string GetRankName(float rating) {
    return GetRankName(GetRankLevel(rating));
}

float GetRankProgress(float rating) {
    if (rating <= 0) return 0;
    const LeagueStep step = NextStep(rating);
    if (!step.to) return 1;
    return step.from ? Progress(rating, *step.from, *step.to) : 0;
}

float GetRankProgress(float rating, int level) {
    if (rating <= 0 || level == 0) return 0;
    const ELORank* league = FindLeague(level);
    if (!league) return 1;
    const auto start = static_cast<float>(league->min_elo);
    if (rating < start) return GetRankProgress(rating) - 1;
    if (level == 1) return rating / start;
    return Progress(rating, *league, Leagues().At(league->cid + 1));
}

bool IsRankOutOfRange(float rating) {
    return rating > 0 && !NextStep(rating).to;
}

int GetMaxEloForRankLevel(int rankLevel) {
    const ELORank* league = FindLeague(rankLevel);
    return league ? league->min_elo : std::numeric_limits<int>::max();
}

float GetNextUpgradeElo(float rating) {
    if (const ELORank* next = NextStep(rating).to) return static_cast<float>(next->min_elo);
    int highest = 0;
    for (const auto& [key, league] : Leagues()) highest = std::max(highest, league.min_elo);
    return static_cast<float>(highest);
}

int GetHeadIconID(GameType type, int rankLevel) {
    switch (type) {
        case protodata::SLOW:
            return kIconsOfMode + rankLevel;
        case protodata::FAST:
            return 2 * kIconsOfMode + rankLevel;
        case protodata::BOSS:
            return 3 * kIconsOfMode + rankLevel;
        default:
            return 0;
    }
}

GameType GetGameTypeByHeadIconID(int head) {
    switch (head / kIconsOfMode) {
        case 2:
            return protodata::FAST;
        case 3:
            return protodata::BOSS;
        default:
            return head == 0 ? protodata::BOSS : protodata::SLOW;
    }
}

int GetMaxBossID() {
    int highest = 0;
    for (const auto& [tier, boss] : ConfigeMgr::Instance().m_BossBots) highest = std::max(highest, tier);
    return highest;
}

std::string GetSearchModeText(GameType type) {
    return type == protodata::SLOW ? "Rapid" : type == protodata::FAST ? "Blitz" : "";
}

const Countrys* GetCountryConfig(const std::string& country) {
    const auto& table = ConfigeMgr::Instance().m_CountryConfigs;
    for (const auto& [cid, row] : table) {
        if (row.name == country) return &row;
    }
    return table.Count() > 0 ? &table.begin()->second : nullptr;
}

}  // namespace braxel
