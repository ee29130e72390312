#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "protocol/account.pb.h"

namespace braxel {

enum class FriendListSortType { Activity = 1, Rank = 2, Name = 3 };

// The player's actions concerning friends. FriendsRepository is updated optimistically, before the server
// replies.
class FriendsService {
public:
    static constexpr std::int64_t kBuddyBot = -1;

    bool IsPlayerIsFriend(std::int64_t uid) const;
    bool IsPlayerRequested(std::int64_t uid) const;
    // The buddy bot always comes first.
    std::vector<protodata::FriendData> GetSortedFriendList(FriendListSortType sortType) const;
    // Returns whether the friend can be invited to one of the player's squads.
    bool CheckCanAddNewSquad(const protodata::FriendData& data) const;

    void ReqAddFriend(std::int64_t uid);
    void ReqAddFriendByGameID(std::int64_t gameID);  // the opponent of that game
    // `callback` receives the error message after a refusal.
    void AddFriendByPlayerID(const std::string& playerID,
                             std::function<void(std::optional<std::string> refusal)> callback);
    void ReqAcceptOrDeclineRequest(std::int64_t uid, bool isAgree);
    void ReqDeleteFriend(std::int64_t uid);

    void ShareInvireLink(std::function<void()> onEnd);  // also called after a refusal
    void AddFriendByLink(std::int64_t inviteId);
};

}  // namespace braxel
