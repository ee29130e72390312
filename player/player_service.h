#pragma once

#include <cstdint>
#include <string>

#include "player/device_flags.h"
#include "protocol/constant.pb.h"
#include "protocol/items.h"

namespace braxel {

// What screens do in the player's name.
class PlayerService : public DeviceFlags {
public:
    static constexpr int Coins = protodata::kCoins;
    static constexpr int Gems = protodata::kGems;

    // Other items than coins and gems cost nothing here.
    bool CanCostValue(int cid, int count) const;
    bool CostValue(int cid, int count);  // changes nothing when there is too little

    // Looks for an opponent of the day; a game that is found at once opens.
    void StartDailySearch();
    void SwitchHandGestureInMatch(int gesture);            // 0 rock, 1 scissors, 2 paper
    int GetSearchMaxTime(protodata::GameType type) const;  // seconds that finding an opponent may take

    void ClickTipButton(protodata::RedDotType type);  // the player has seen what is new
    void ReportPlayer(std::int64_t uid);
    void SendEmail();  // to the support
    void DeleteAccount();
    void CancelDeleteAccount();

    bool IsMaxLevelNow() const;
    bool IsGetedAllInviteReward() const;
    bool IsLevelRewarded(int level) const;

    // The level that a game was entered with decides about the level-up card after it; a rematch puts it off.
    void SetEnterGameLevel();
    void SetRematchGame(bool isRematch);
    void CheckNeedLevelUpPopup();
    bool GetNeedLevelUpPopup();  // answers true once
};

}  // namespace braxel
