#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "chess/records/game_entity.h"
#include "framework/config/config_rows.h"
#include "protocol/account.pb.h"
#include "protocol/limits.h"
#include "social/squads/squad_repository.h"

namespace braxel {

// Membership in squads. A base class of SquadService.
class SquadMembership {
public:
    SquadPtr GetSquadData(std::int64_t uid) const;  // null if it isn't one of the player's own
    bool IsInvitedTo(std::int64_t uid) const;
    static constexpr int GetSquadMaxCount() { return protodata::kMaxSquads + 1; }  // and the global chat

    bool CheckFriendInSquad(const protodata::FriendData& data) const;  // in any of the player's squads
    static bool CheckFriendInSquad(const protodata::SquadData& squad, std::int64_t friendUid);
    static bool CheckFriendInSquadInviteList(const protodata::SquadData& squad, std::int64_t friendUid);
    static void AddFriendInSquadInviteList(protodata::SquadData& squad, std::int64_t friendUid);

    // Returns a finished game that was shared or quoted in a chat. It is a new object each time.
    GamePtr GetSquadGame(std::int64_t gameUid) const;
    std::vector<LiveTimeChance> GetSquadLiveTimeConfigs() const;

    // Requests the members of the player's squads, and when they were last online.
    void Refresh(std::function<void()> onEnd);

    // The player's actions. The lists are updated when the server confirms, or immediately if a refusal would
    // matter little. `onEnd` is called after the reply, even after a refusal.
    void CreateSquad(const std::string& name, std::function<void(SquadPtr)> onCreated);
    void AcceptSquadInvite(std::int64_t uid, std::function<void()> onEnd);
    void RefuseSquadInvite(std::int64_t uid);
    void JoinRecommend(std::int64_t uid, std::function<void()> onEnd);
    void CancelRecommend(std::int64_t uid);
    void JoinByLink(std::int64_t inviteId, std::function<void(std::int64_t squadUid)> onJoined);
    void LeaveSquad(std::int64_t uid);
    void LeaveLostSquad(const SquadPtr& squad);  // disbanded, or the player was removed
    void InviteFriend(const SquadPtr& squad, std::int64_t friendUid);
    void ShareInvireLink(std::int64_t squadUid, std::function<void()> onEnd);
    void ShareGameToSquad(std::int64_t gameUid, std::int64_t squadUid);
    void OpenShareGamePanel(std::int64_t gameUid);  // lets the player choose the squad

    // Actions that only the leader can take.
    void ChangeMotto(std::int64_t uid, const std::string& motto);
    void ToggleSquadOpen(std::int64_t uid);
    void RemoveMember(std::int64_t uid, std::int64_t memberUid, std::function<void(bool isRemoved)> onEnd);
    void DisbandSquad(std::int64_t uid, std::function<void(bool isDisbanded)> onEnd);

    // Handlers of server notifications.
    void AddSquadData2ListSquad(const protodata::SquadData& squad);
    void RemoveSquadDataInListSquad(std::int64_t uid);
    void ChangeSquadStats(std::int64_t squadUid, protodata::SquadStatus status);
    void AddSquadData2inviteJoinSuqadList(const protodata::SquadData& squad);
    void AddNewMember2SquadList(std::int64_t squadUid, const protodata::SquadMemeberData& member);
    void OnMemberLeftSquadNotify(std::int64_t squadUid, std::int64_t memberUid);
    void SetSquadMotto(std::int64_t squadUid, const std::string& text);

private:
    void RemoveInvitation(std::int64_t uid);
    void RemoveRecommendation(std::int64_t uid);
};

}  // namespace braxel
