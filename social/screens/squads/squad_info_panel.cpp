#include "social/screens/squads/squad_info_panel.h"

#include "chess/game/chess_game_service.h"
#include "engine/scene/component_types.h"
#include "framework/braxel.h"
#include "player/player_repository.h"
#include "player/profile_service.h"
#include "social/friends/friends_repository.h"
#include "social/friends/friends_service.h"
#include "social/screens/squads/item_member.h"
#include "social/screens/squads/squad_edit_panel.h"
#include "social/screens/squads/squad_invite_friend_panel.h"
#include "social/screens/squads/squad_rank_panel.h"
#include "social/squads/squad_service.h"
#include "ui/kit/player_info.h"
#include "ui/kit/time_module_util.h"
#include "ui/kit/ui_load.h"
#include "ui/panels/panel_mgr.h"
#include "ui/panels/question.h"

namespace braxel {

REGISTER_COMPONENT(SquadSeat);
REGISTER_COMPONENT(SquadInfoPanel);

// ---- A seat

void SquadSeat::OnCreate() {
    btnInvite->onClick.Add(this, [this] {
        PanelMgr::Instance().OpenPanel<SquadInviteFriendPanel>("SquadInviteFriendPanel")->squadData =
            squadData;
    });
    btnPlay->onClick.Add(this, [this] { Braxel::ChessGameService().StartGameWithFriend(member_); });
    btnFriend->onClick.Add(this, [this] { Braxel::FriendsService().ReqAddFriend(member_); });
}

void SquadSeat::SetInfo(const SquadPtr& squad, int index) {
    const bool isTaken = index < squad->memberlist_size();
    squadData = squad;
    trsVoid->SetActive(!isTaken);
    trsMember->SetActive(isTaken);
    if (!isTaken) return;
    const protodata::SquadMemeberData& member = squad->memberlist(index);
    ShowMember(member, squad->owner() == member.uid());
}

void SquadSeat::ShowMember(const protodata::SquadMemeberData& member, bool isLeader) {
    const FriendsService& friends = Braxel::FriendsService();
    member_ = member.uid();
    const bool isSelf = member_ == PlayerRepository::Instance().Get()->UID;
    const bool isFriend = friends.IsPlayerIsFriend(member_), isRequested = friends.IsPlayerRequested(member_);
    back_->SetColor(isSelf ? ownColor_ : otherColor_);
    imgElo->SetSprite(UILoad::GetHeadIcon(member.head()));
    Braxel::ProfileService().OpenWith(imgElo->GetObject(), member_);
    imgStar->SetActive(isLeader);
    imgFlag->SetSprite(UILoad::LoadCountryFlag(member.country()));
    textMemberName->SetText(member.name());
    textMemberLv->SetText(PlayerCaption(member.level(), static_cast<int>(member.totalcollection())));
    textHeart->SetText(std::to_string(member.heart()));
    ClockTime->GetObject().SetActive(!isSelf);
    ClockTime->SetText(TimeModuleUtil::SetTimeStampToAgo(member.lastactivetime()));
    ClockTime->SetColor(TimeModuleUtil::IsOnline(member.lastactivetime()) ? onlineColor_ : awayColor_);
    btnPlay->GetObject().SetActive(!isSelf && isFriend);
    btnFriend->GetObject().SetActive(!isSelf && !isFriend && !isRequested);
    trsRequested->SetActive(!isSelf && !isFriend && isRequested);
}

// ---- The card

void SquadInfoPanel::OnCreate() {
    m_HeartRankBtn->onClick.Add(this, [this] { OpenRanking(protodata::HEARTS_RANK); });
    m_PointRankBtn->onClick.Add(this, [this] { OpenRanking(protodata::ELO_RANK); });
    btnEdit->onClick.Add(this, [this] {
        PanelMgr::Instance().OpenPanel<SquadEditPanel>("SquadEditPanel")->squadData =
            Braxel::SquadService().GetSquadData(m_CurrentUID);
    });
    btnLeave->onClick.Add(this, &SquadInfoPanel::OnLeaveBtn);

    SquadRepository& squads = SquadRepository::Instance();
    const auto closeFor = [this](const SquadPtr& squad) {
        if (squad->uid() == m_CurrentUID) card_->Close();
    };
    const auto refreshFor = [this](std::int64_t uid, const auto&...) {
        if (uid == m_CurrentUID) SetSquad(uid);
    };
    squads.Action_OnListSquadDelete.Add(this, closeFor);
    squads.Action_OnListSquadStatusChange.Add(this, closeFor);
    squads.Action_OnSquadMottoChange.Add(this, refreshFor);
    squads.Action_OnNewMemberJoinSquadNotify.Add(this, refreshFor);
    squads.Action_OnMemberLeftSquadNotify.Add(this, refreshFor);
    squads.onRefreshed.Add(this, [this] { SetSquad(m_CurrentUID); });
    const auto followFriends = [this](const auto&) { SetSquad(m_CurrentUID); };
    FriendsRepository::Instance().m_FriendLists.CollectionChanged.Add(this, followFriends);
    FriendsRepository::Instance().m_RequestedLists.CollectionChanged.Add(this, followFriends);
}

void SquadInfoPanel::OnStart() {
    Braxel::SquadService().Refresh(engine::Weak(this, [this] { SetSquad(m_CurrentUID); }));
}

void SquadInfoPanel::SetSquad(std::int64_t uid) {
    const SquadPtr squad = Braxel::SquadService().GetSquadData(uid);
    m_CurrentUID = uid;
    if (!squad) return card_->Close();
    m_SquadName->SetText(squad->name());
    if (!squad->motto().empty()) m_SquadMoto->SetText(squad->motto());
    ShowRank(hearts_, squad->countryheartsrank(), squad->oldcountryheartsrank());
    ShowRank(points_, squad->countryelorank(), squad->oldcountryelorank());
    for (std::size_t i = 0; i < list_squadSeat.size(); ++i)
        list_squadSeat[i]->SetInfo(squad, static_cast<int>(i));
    const bool isLeader = squad->owner() == PlayerRepository::Instance().Get()->UID;
    btnEdit->GetObject().SetActive(isLeader);
    btnLeave->GetObject().SetActive(!isLeader);
}

void SquadInfoPanel::ShowRank(const Rank& rank, int place, int oldPlace) const {
    const bool isDown = place < oldPlace;
    rank.text->SetText(std::to_string(place));
    rank.text->SetColor(isDown ? m_DownColor : m_UpColor);
    rank.arrow->SetColor(isDown ? m_DownColor : m_UpColor);
    rank.arrow->SetSprite(engine::Resources::Get().Load<engine::Sprite>(
        isDown ? "Sprites/UISprite/SquadInfoPanel/down" : "Sprites/UISprite/SquadInfoPanel/up"));
}

void SquadInfoPanel::OpenRanking(protodata::SquadRankType type) const {
    PanelMgr::Instance()
        .OpenPanel<SquadRankPanel>("SquadRankPanel")
        ->SetInfo(Braxel::SquadService().GetSquadData(m_CurrentUID), protodata::WORLD_RANK, type);
}

void SquadInfoPanel::OnLeaveBtn() {
    Question::Open().Ask("Are you sure?", "All Hearts will be lost if you leave the Squad", "Leave",
                         engine::Weak(this, [this] {
                             Braxel::SquadService().LeaveSquad(m_CurrentUID);
                             card_->Close();
                         }));
}

}  // namespace braxel
