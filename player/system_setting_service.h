#pragma once

#include "protocol/constant.pb.h"

namespace braxel {

class SystemSettingService {
public:
    // Whether a move has to be confirmed. A squad game reads the switch of live games and writes the one of
    // friends' games.
    bool GetGameMoveConfirmationSetting(protodata::GameType type) const;
    void SetGameMoveConfirmationSetting(protodata::GameType type, bool flag);
    void SetLiveGameMoveConfirmation(bool flag);
    void SetFriendGameMoveConfirmation(bool flag);

    int GetBuddyBotElo() const;
    void SetBuddyBotElo(int value);

    // After a move in a friend's game: shows the others that wait for one.
    bool GetFriendGameShowOtherGameSetting() const;
    void SetFriendGameShowOtherGameSetting(bool flag);

    void SetSystemNotification(bool value);  // disables the account, or enables it again

private:
    void UpdateSystenSettings();
};

}  // namespace braxel
