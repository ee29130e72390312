#include "social/friends/friends_repository.h"

#include "framework/local_player.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "protocol/limits.h"

namespace braxel {

using namespace protodata;

void FriendsRepository::InitFriendList(const S2C_139_get_friend_list& reply) {
    m_FriendLists.Clear();
    for (const FriendData& data : reply.friendlist()) m_FriendLists.Set(data.uid(), data);
    TellFriendCount();
}

void FriendsRepository::Refresh() {
    NetworkMgr::Instance().Send(SignedRequest<C2S_138_get_friend_list>(),
                                [this](const S2C_139_get_friend_list& reply) { InitFriendList(reply); });
}

void FriendsRepository::InitFriendRequests(const S2C_135_get_add_friend_request_list& reply) {
    m_FriendRequests.Clear();
    for (const AddFriendData& data : reply.addfriendlist()) m_FriendRequests.Set(data.uid(), data);
}

void FriendsRepository::InitGetAddFriendLog(const S2C_209_get_add_friend_log& reply) {
    m_RequestedLists.Clear();
    m_RequestedLists.AddRange({reply.addlogs().begin(), reply.addlogs().end()});
}

void FriendsRepository::InitRecommendLists(const S2C_137_get_recommend_friend_list& reply) {
    m_RecommendLists.Clear();
    const auto add = [this](const auto& person, std::string reason, RecommendedFriendType type) {
        m_RecommendLists.Set(person.uid(), {person.uid(), person.head(), person.nickname(),
                                            person.addfriend(), person.isfriend(), std::move(reason), type});
    };
    for (const auto& person : reply.friendwithfriend()) {
        add(person, "Friends with " + person.friendname(), FRIEND_WITH_FRIEND);
    }
    for (const auto& person : reply.friendwithclosetotalscore()) {
        add(person, "Close to your Total Score", CLOSE_TOTAL_SCORE);
    }
    for (const auto& person : reply.lookingforfriends()) {
        add(person, "Looking for friends!", LOOKING_FOR_FRIENDS);
    }
}

void FriendsRepository::DeleteRecommend(std::int64_t uid) {
    if (!m_RecommendLists.ContainsKey(uid)) return;
    auto request = SignedRequest<C2S_192_delete_recommended_friend>();
    request.set_friendid(uid);
    request.set_recommendedfriendtype(m_RecommendLists[uid].RecommendedFriendType);
    NetworkMgr::Instance().Send(request);
    m_RecommendLists.Remove(uid);
}

void FriendsRepository::AcceptFriendRecommend(std::int64_t uid) {
    MarkRecommend(uid, true);
}

void FriendsRepository::TakeBackRequest(std::int64_t uid) {
    m_RequestedLists.Remove(uid);
    MarkRecommend(uid, false);
}

void FriendsRepository::MarkRecommend(std::int64_t uid, bool isAsked) {
    if (!m_RecommendLists.ContainsKey(uid)) return;
    FriendRecommendData person = m_RecommendLists[uid];
    person.AddFriend = isAsked;
    m_RecommendLists.Set(uid, person);
}

void FriendsRepository::AddFriend(const FriendData& data) {
    m_FriendRequests.Remove(data.uid());
    m_FriendLists.Set(data.uid(), data);
    TellFriendCount();
}

void FriendsRepository::DeleteFriend(std::int64_t uid) {
    m_FriendLists.Remove(uid);
    TakeBackRequest(uid);
    TellFriendCount();
}

bool FriendsRepository::AddFriendRequest(const S2C_133_add_friend_notify& notify) {
    const UserData& user = notify.data();
    if (m_FriendRequests.ContainsKey(user.uid())) return false;
    if (m_FriendRequests.Count() >= kMaxFriendRequests) m_FriendRequests.RemoveLast();
    AddFriendData request;
    request.set_uid(user.uid());
    request.set_head(user.headicon());
    request.set_nickname(user.nickname());
    request.set_totalcollection(user.totalcollection());
    request.set_level(user.level());
    request.set_country(user.country());
    m_FriendRequests.AddFirst(user.uid(), request);
    return true;
}

void FriendsRepository::TellFriendCount() {
    LocalPlayer::Get().friendCount = m_FriendLists.Count();
}

}  // namespace braxel
