#include "player/levels.h"

#include <fmt/format.h>

#include "framework/config/confige_mgr.h"

namespace braxel {
namespace {

int NeedExp(int level) {
    return ConfigeMgr::Instance().m_LevelEXPs.At(level).need_exp;
}

}  // namespace

int GetPlayerLevel(int exp) {
    int reached = 1;
    for (const auto& [level, row] : ConfigeMgr::Instance().m_LevelEXPs) {
        if (row.need_exp > exp) break;
        reached = level;
    }
    return reached;
}

int GetPlayerMaxLevel() {
    int highest = 1;
    for (const auto& [level, row] : ConfigeMgr::Instance().m_LevelEXPs) highest = std::max(highest, level);
    return highest;
}

int GetLevelTotalNeedExp(int level) {
    return level < 2 ? 0 : NeedExp(std::min(level, GetPlayerMaxLevel() - 1));
}

int GetLevelUpNeedExp(int level) {
    const int next = level < 2 ? 2 : std::min(level + 1, GetPlayerMaxLevel());
    return NeedExp(next) - (next == 2 ? 0 : NeedExp(next - 1));
}

float GetUpgradeLevelProgress(int exp) {
    const int level = GetPlayerLevel(exp);
    return static_cast<float>(exp - GetLevelTotalNeedExp(level)) /
           static_cast<float>(GetLevelUpNeedExp(level));
}

std::string GetUpgradeLevelProgressString(int exp) {
    const int level = GetPlayerLevel(exp);
    return fmt::format("{}/{}", exp - GetLevelTotalNeedExp(level), GetLevelUpNeedExp(level));
}

}  // namespace braxel
