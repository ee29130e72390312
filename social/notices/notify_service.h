#pragma once

#include "social/notices/notices.h"

namespace braxel {

// Tells the player what has happened elsewhere: in the order in which it happened, one thing at a time, and
// only in the lobby.
class NotifyService {
public:
    void PushNotify(Notice notice);
    void PushNewFriend(const protodata::FriendData& data);  // who has become one by the player's own doing
    // The player has answered that one's request already.
    void RemoveAddFriendNotify(std::int64_t uid);
    // A login brings what happened while the player was away.
    void Clear();

    // Shows the next one, if there is any and the player may be disturbed. It waits again when it comes
    // to be in the way. The lobby asks in each frame.
    void TryNextNotify();
    bool IsHandlable() const;
};

}  // namespace braxel
