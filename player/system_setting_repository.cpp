#include "player/system_setting_repository.h"

namespace braxel {

void SystemSettingRepository::Init(const protodata::S2C_105_get_system_setting& reply) {
    if (!reply.has_data()) return;
    const auto& data = reply.data();
    hasArrived_ = true;
    m_FriendGameMoveConfirmationSwitch.SetValue(data.friendgamemoveconfirmationswitch());
    m_LiveGameMoveConfirmationSwitch.SetValue(data.livegamemoveconfirmationswitch());
    m_BuddyBotElo.SetValue(data.buddybotelo());
    m_SystemNotificationSwitch.SetValue(data.osnotificationsswitch());
}

void SystemSettingRepository::Forget() {
    hasArrived_ = false;
    m_FriendGameMoveConfirmationSwitch.SetValue(false);
    m_LiveGameMoveConfirmationSwitch.SetValue(false);
    m_FriendGameShowOtherGameSwitch.SetValue(true);
    m_BuddyBotElo.SetValue(0);
    m_SystemNotificationSwitch.SetValue(true);
}

}  // namespace braxel
