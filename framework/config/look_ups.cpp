#include "framework/config/look_ups.h"

#include "framework/config/confige_mgr.h"
#include "protocol/items.h"

namespace braxel {
namespace {

template <class Row, class Fits>
const Row& FirstOr0(const OrderedMap<int, Row>& table, Fits fits) {
    for (const auto& [key, row] : table) {
        if (fits(row)) return row;
    }
    return table.At(0);
}

}  // namespace

ChipType GetChipType(int skinID) {
    using namespace protodata;
    if (IsOfKind(skinID, kFirstPieces)) return ChipType::Piece;
    if (IsOfKind(skinID, kFirstHand)) return ChipType::Hand;
    if (IsOfKind(skinID, kFirstEmote)) return ChipType::Emote;
    return skinID == kPiggy ? ChipType::Piggy : ChipType::None;
}

const PieceSkin& GetPieceSkinConfig(int skinID, int phase) {
    return FirstOr0(ConfigeMgr::Instance().m_PieceSkinConfigs,
                    [&](const PieceSkin& row) { return row.skin_id == skinID && row.unlock_phase == phase; });
}

const HandsSkin& GetHandsSkinConfig(int skinID, int phase) {
    return FirstOr0(ConfigeMgr::Instance().m_HandsSkinConfigs,
                    [&](const HandsSkin& row) { return row.skin_id == skinID && row.unlock_phase == phase; });
}

const EmoteSkin& GetEmoteSkinInfo(int skinID) {
    return FirstOr0(ConfigeMgr::Instance().m_EmoteSkinConfigs,
                    [&](const EmoteSkin& row) { return row.skin_id == skinID; });
}

int GetRankLevel(float rating) {
    constexpr int kLowest = 7;
    if (rating <= 0) return kLowest;
    const auto& table = ConfigeMgr::Instance().m_EloRank;
    const ELORank* highest = nullptr;
    for (int key = 0; const ELORank* row = table.Find(key); ++key) {
        if (static_cast<float>(row->min_elo) > rating) return row->rank + 1;
        if (!highest || row->min_elo > highest->min_elo) highest = row;
    }
    return highest ? highest->rank : kLowest;
}

int GetBossLevel(float rating) {
    int level = 7;
    for (const auto& [tier, boss] : ConfigeMgr::Instance().m_BossBots) {
        if (boss.now_elo > rating) break;
        level = boss.level;
    }
    return level;
}

}  // namespace braxel
