#include "social/friends/friends_service.h"

#include "chess/records/history_game_repository.h"
#include "chess/records/playing_game_repository.h"
#include "framework/braxel.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"
#include "social/friends/friends_repository.h"

namespace braxel {

FriendsService& Braxel::FriendsService() {
    static braxel::FriendsService service;
    return service;
}

bool FriendsService::IsPlayerIsFriend(std::int64_t uid) const {
    return FriendsRepository::Instance().m_FriendLists.ContainsKey(uid);
}

bool FriendsService::IsPlayerRequested(std::int64_t uid) const {
    return FriendsRepository::Instance().m_RequestedLists.Contains(uid);
}

void FriendsService::ReqAddFriend(std::int64_t uid) {
    if (!IsPlayerRequested(uid)) FriendsRepository::Instance().m_RequestedLists.Add(uid);
    auto request = SignedRequest<protodata::C2S_128_add_friend>();
    request.set_uid(uid);
    NetworkMgr::Instance().Send(request);
}

void FriendsService::ReqAddFriendByGameID(std::int64_t gameID) {
    GamePtr game = HistoryGameRepository::Instance().Get(gameID);
    if (!game) game = PlayingGameRepository::Instance().Get(gameID);
    if (game) game->AddFriend.SetValue(true);
    auto request = SignedRequest<protodata::C2S_212_add_friend_by_game_id>();
    request.set_uid(gameID);
    NetworkMgr::Instance().Send(request);
}

}  // namespace braxel
