#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/observable_dictionary.h"
#include "framework/observable_list.h"
#include "framework/observable_property.h"
#include "protocol/account.pb.h"

namespace braxel {

// The signed-in player. Each login creates a new object, which later messages update.
class PlayerEntity {
public:
    PlayerEntity(std::int64_t token, const protodata::UserData& data);
    void Update(const protodata::UserData& data);

    // Earned amounts also fly into the lobby's counters; see EarnedRewards.
    void AddGold(int amount);      // never below 0
    void AddDiamond(int amount);   // throws if the result would be negative
    void AddExp(int amount);       // throws if the result would be negative
    void AddSlowElo(float delta);  // never below 1
    void AddFastElo(float delta);

    int Level() const;
    float UpgradeLevelProgress() const;
    std::string UpgradeLevelProgressString() const;
    int CurrentLevelExp() const;  // earned in this level
    int NextLevelExp() const;     // needed for the whole level
    int Collection() const;       // the unlocked share of all skins, in percent
    int SlowRankLevel() const;
    int FastRankLevel() const;
    std::string SlowRankName() const;
    std::string FastRankName() const;
    float SlowRankProgress() const;
    float FastRankProgress() const;
    float SlowUpgradeElo() const;
    float FastUpgradeElo() const;
    std::string BossName() const;

    const std::int64_t Token, UID;
    const std::string Account;  // the player's public id

    ObservableProperty<int> Exp;  // in total
    ObservableProperty<int> Gold, Diamonds;
    ObservableProperty<float> SlowElo, FastElo;  // the ratings in Rapid and in Blitz
    ObservableProperty<int> HeadIcon;
    ObservableProperty<std::string> NickName;
    ObservableProperty<bool> IsChangeName;  // whether the next change of the name costs coins
    ObservableProperty<std::string> Country;
    // The lobby's mode: Rapid, Blitz or the boss ladder.
    ObservableProperty<protodata::GameType> LastGameType;
    ObservableProperty<int> RPS;                              // 0 rock, 1 scissors, 2 paper
    ObservableProperty<bool> InDailyMatch;                    // whether the player waits for a daily opponent
    ObservableProperty<std::int64_t> DeleteAccountCountDown;  // when it will be deleted; 0 for never

    ObservableProperty<int> InviteTimes, TodayInviteLinkTimes;
    ObservableList<int> InviteGatedTimes;  // invitation rewards that were claimed
    ObservableList<int> GetedRewardLevel;  // levels whose reward was claimed

    ObservableProperty<std::int64_t> LastOpenSquad;
    ObservableProperty<int> JoinSquadTimes, CreateSquadTimes;

    // The position on the boss ladder, whose tiers count down to 1.
    ObservableProperty<int> BossTier, BossStage, BossPuzzle;
    ObservableProperty<int> BossIdeaTimes;
    std::vector<std::string> BossFinalList;     // puzzles of the last stage
    ObservableProperty<std::int64_t> PuzzleCD;  // when the ladder opens again; 0 if it is open
    ObservableProperty<int> SubPuzzleIdeaFillIndex;
    ObservableProperty<std::int64_t> RefreshPuzzleIdeaFillTime;

    ObservableProperty<bool> Market, Skin, Squad;  // whether there is something new
    ObservableDictionary<std::int64_t, bool> GameRedDots;
};

using PlayerPtr = std::shared_ptr<PlayerEntity>;

}  // namespace braxel
