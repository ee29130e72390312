#include "player/player_entity.h"

#include <algorithm>
#include <stdexcept>

#include "economy/earnings/earned_rewards.h"
#include "economy/skins/skin_service.h"
#include "framework/braxel.h"
#include "framework/config/confige_mgr.h"
#include "player/leagues.h"
#include "player/levels.h"

namespace braxel {

PlayerEntity::PlayerEntity(std::int64_t token, const protodata::UserData& data)
    : Token(token), UID(data.uid()), Account(data.account()) {
    Update(data);
}

void PlayerEntity::Update(const protodata::UserData& data) {
    HeadIcon.SetValue(data.headicon());  // first, since new ratings may update it
    Exp.SetValue(data.exp());
    Gold.SetValue(data.coins());
    Diamonds.SetValue(data.diamonds());
    SlowElo.SetValue(data.slowelo());
    FastElo.SetValue(data.fastelo());
    NickName.SetValue(data.nickname());
    IsChangeName.SetValue(data.ischangename());
    Country.SetValue(data.country());
    LastGameType.SetValue(data.lastgametype());
    InDailyMatch.SetValue(data.indailymatch());
    DeleteAccountCountDown.SetValue(data.deletetime());
    if (!std::ranges::equal(GetedRewardLevel, data.getrewardlevel())) {
        GetedRewardLevel.Clear();
        GetedRewardLevel.AddRange({data.getrewardlevel().begin(), data.getrewardlevel().end()});
    }
    LastOpenSquad.SetValue(data.lastopensquad());
    JoinSquadTimes.SetValue(data.joinsquadtimes());
    CreateSquadTimes.SetValue(data.createsquadtimes());
    BossTier.SetValue(data.bosstier());
    BossStage.SetValue(data.bossstage());
    BossPuzzle.SetValue(data.bosspuzzle() + 1);  // the server counts the solved ones
    BossIdeaTimes.SetValue(data.bossideatimes());
    BossFinalList = {data.finalbossstages().begin(), data.finalbossstages().end()};
    PuzzleCD.SetValue(data.puzzlecd());
    SubPuzzleIdeaFillIndex.SetValue(data.subpuzzleideafillindex());
    RefreshPuzzleIdeaFillTime.SetValue(data.refreshpuzzleideafilltime());
}

void PlayerEntity::AddGold(int amount) {
    Gold.SetValue(std::max(Gold + amount, 0));
    EarnedRewards::Get().CoinsEarned += amount;
}

void PlayerEntity::AddDiamond(int amount) {
    if (Diamonds + amount < 0) throw std::invalid_argument("negative Diamonds");
    Diamonds.SetValue(Diamonds + amount);
    EarnedRewards::Get().DiamondsEarned += amount;
}

void PlayerEntity::AddExp(int amount) {
    if (Exp + amount < 0) throw std::invalid_argument("negative Exp");
    Exp.SetValue(Exp + amount);
}

void PlayerEntity::AddSlowElo(float delta) {
    SlowElo.SetValue(std::max(SlowElo + delta, 1.0f));
}
void PlayerEntity::AddFastElo(float delta) {
    FastElo.SetValue(std::max(FastElo + delta, 1.0f));
}

int PlayerEntity::Level() const {
    return GetPlayerLevel(Exp);
}
float PlayerEntity::UpgradeLevelProgress() const {
    return GetUpgradeLevelProgress(Exp);
}
std::string PlayerEntity::UpgradeLevelProgressString() const {
    return GetUpgradeLevelProgressString(Exp);
}
int PlayerEntity::CurrentLevelExp() const {
    return Exp - GetLevelTotalNeedExp(Level());
}
int PlayerEntity::NextLevelExp() const {
    return GetLevelUpNeedExp(Level());
}
int PlayerEntity::Collection() const {
    return static_cast<int>(Braxel::SkinService().GetTotalCollection() * 100);
}
int PlayerEntity::SlowRankLevel() const {
    return GetRankLevel(SlowElo);
}
int PlayerEntity::FastRankLevel() const {
    return GetRankLevel(FastElo);
}
std::string PlayerEntity::SlowRankName() const {
    return GetRankName(SlowElo.Value());
}
std::string PlayerEntity::FastRankName() const {
    return GetRankName(FastElo.Value());
}
float PlayerEntity::SlowRankProgress() const {
    return GetRankProgress(SlowElo);
}
float PlayerEntity::FastRankProgress() const {
    return GetRankProgress(FastElo);
}
float PlayerEntity::SlowUpgradeElo() const {
    return GetNextUpgradeElo(SlowElo);
}
float PlayerEntity::FastUpgradeElo() const {
    return GetNextUpgradeElo(FastElo);
}
std::string PlayerEntity::BossName() const {
    return ConfigeMgr::Instance().m_BossBots.At(BossTier).name;
}

}  // namespace braxel
