#pragma once

#include "protocol/constant.pb.h"

namespace braxel {

class SystemSettingService {
public:
    // Whether moves have to be confirmed. For squad games this reads the setting of live games, but writes
    // that of games with friends.
    bool GetGameMoveConfirmationSetting(protodata::GameType type) const;
    void SetGameMoveConfirmationSetting(protodata::GameType type, bool flag);
    void SetLiveGameMoveConfirmation(bool flag);
    void SetFriendGameMoveConfirmation(bool flag);

    int GetBuddyBotElo() const;
    void SetBuddyBotElo(int value);

    // Whether to offer other waiting games after a move in a game with a friend.
    bool GetFriendGameShowOtherGameSetting() const;
    void SetFriendGameShowOtherGameSetting(bool flag);

    void SetSystemNotification(bool value);  // disables the account, or enables it again

private:
    void UpdateSystenSettings();
};

}  // namespace braxel
