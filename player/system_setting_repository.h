#pragma once

#include "framework/observable_property.h"
#include "framework/singleton.h"
#include "protocol/account.pb.h"

namespace braxel {

// Settings that belong to the account and apply to all devices. Until the server has answered they have these
// default values, which must not be uploaded.
class SystemSettingRepository : public VuvuSingleton<SystemSettingRepository> {
public:
    void Init(const protodata::S2C_105_get_system_setting& reply);
    bool HasArrived() const { return hasArrived_; }
    // Call at the start of a login, which may be for another player.
    void Forget();

    ObservableProperty<bool> m_FriendGameMoveConfirmationSwitch;  // also for games against bots
    ObservableProperty<bool> m_LiveGameMoveConfirmationSwitch;
    ObservableProperty<bool> m_FriendGameShowOtherGameSwitch{true};  // can be turned off until the next login
    ObservableProperty<int> m_BuddyBotElo;                           // the row in the table BuddyBot
    ObservableProperty<bool> m_SystemNotificationSwitch{true};       // off while the account is disabled

private:
    bool hasArrived_ = false;
};

}  // namespace braxel
