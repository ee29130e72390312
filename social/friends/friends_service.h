#pragma once

#include <cstdint>

namespace braxel {

class FriendsService {
public:
    bool IsPlayerIsFriend(std::int64_t uid) const;
    bool IsPlayerRequested(std::int64_t uid) const;
    void ReqAddFriend(std::int64_t uid);
    void ReqAddFriendByGameID(std::int64_t gameID);  // the opponent of that game
};

}  // namespace braxel
