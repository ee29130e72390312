#include "economy/skins/skin_service.h"

#include "economy/skins/skin_repository.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/player_entity.h"

namespace braxel {
namespace {

struct Phase {
    int number;
    int shards;  // in total, over all phases before
};

template <class Row>
std::vector<Phase> PhasesOf(int skinId, const OrderedMap<int, Row>& table) {
    std::vector<Phase> phases;
    for (const auto& [cid, row] : table) {
        if (row.skin_id == skinId) phases.push_back({row.unlock_phase, row.unlock});
    }
    return phases;
}

std::vector<Phase> PhasesOf(int skinId) {
    const ConfigeMgr& tables = ConfigeMgr::Instance();
    switch (GetChipType(skinId)) {
        case ChipType::Piece:
            return PhasesOf(skinId, tables.m_PieceSkinConfigs);
        case ChipType::Hand:
            return PhasesOf(skinId, tables.m_HandsSkinConfigs);
        case ChipType::Emote:
            return {{1, GetEmoteSkinInfo(skinId).unlock}};
        default:
            return {};
    }
}

}  // namespace

SkinService& Braxel::SkinService() {
    static braxel::SkinService service;
    return service;
}

bool SkinService::HasSkinLevelsToUnlock(int skinId) const {
    const auto skin = SkinRepository::Instance().m_SkinData[skinId];
    return std::ranges::any_of(PhasesOf(skinId), [&](const Phase& phase) {
        return skin.chips() >= phase.shards && std::ranges::count(skin.unlockstatuslist(), phase.number) == 0;
    });
}

bool SkinService::HasSkinLevelsToUnlockOfType(ChipType targetType) const {
    return std::ranges::any_of(SkinRepository::Instance().m_SkinData, [&](const auto& entry) {
        return GetChipType(entry.first) == targetType && HasSkinLevelsToUnlock(entry.first);
    });
}

void SkinService::AddSkinChip(int skinId, int count) {
    auto& skins = SkinRepository::Instance().m_SkinData;
    protodata::AccountSkinData skin = skins[skinId];
    skin.set_cid(skinId);
    skin.set_chips(std::max(skin.chips() + count, 0));
    skins.Set(skinId, skin);
    if (count > 0) EarnedRewards::Get().ShardsEarned += count;
}

}  // namespace braxel
