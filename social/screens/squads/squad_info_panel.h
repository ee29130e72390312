#pragma once

#include "engine/render/image.h"
#include "engine/scene/object.h"
#include "engine/text/label.h"
#include "social/squads/squad_repository.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// One of the ten places in a squad: a member with buttons for them, or an invite button.
class SquadSeat : public engine::Component {
public:
    void SetInfo(const SquadPtr& squad, int index);

    void OnCreate() override;

private:
    void ShowMember(const protodata::SquadMemeberData& member, bool isLeader);

    engine::Ref<engine::Object> trsVoid = Bind("trsVoid");
    engine::Ref<engine::Button> btnInvite = Bind("trsVoid/btnInvite");
    engine::Ref<engine::Object> trsMember = Bind("trsMember");
    engine::Ref<engine::Image> back_ = Bind("trsMember/Back");
    engine::Ref<engine::Image> imgElo = Bind("trsMember/imgElo");
    engine::Ref<engine::Object> imgStar = Bind("trsMember/imgStar");
    engine::Ref<engine::Image> imgFlag = Bind("trsMember/Name/imgFlag");
    engine::Ref<engine::Label> textMemberName = Bind("trsMember/Name/textMemberName");
    engine::Ref<engine::Label> textMemberLv = Bind("trsMember/textMemberLv");
    engine::Ref<engine::Label> textHeart = Bind("trsMember/textHeart");
    engine::Ref<engine::Label> ClockTime = Bind("trsMember/ClockTime");
    engine::Ref<engine::Object> trsRequested = Bind("trsMember/trsRequested");
    engine::Ref<engine::Button> btnPlay = Bind("trsMember/btnPlay");
    engine::Ref<engine::Button> btnFriend = Bind("trsMember/btnFriend");
    engine::Color ownColor_ = Value("ownColor", engine::kWhite);
    engine::Color otherColor_ = Value("otherColor", engine::kWhite);
    engine::Color onlineColor_ = Value("onlineColor", engine::kWhite);
    engine::Color awayColor_ = Value("awayColor", engine::kWhite);
    SquadPtr squadData;
    std::int64_t member_ = 0;
};

// The card of a squad: its motto, its ranks in the country, and its members.
class SquadInfoPanel : public engine::Component {
public:
    void SetSquad(std::int64_t uid);

    void OnCreate() override;
    void OnStart() override;

private:
    struct Rank {
        engine::Ref<engine::Label> text;
        engine::Ref<engine::Image> arrow;
    };
    void ShowRank(const Rank& rank, int place, int oldPlace) const;
    void OpenRanking(protodata::SquadRankType type) const;
    void OnLeaveBtn();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_SquadName = Bind("Head/Title");
    engine::Ref<engine::Label> m_SquadMoto = Bind("m_SquadMoto");
    engine::Ref<engine::Button> m_HeartRankBtn = Bind("m_HeartRankBtn");
    engine::Ref<engine::Button> m_PointRankBtn = Bind("m_PointRankBtn");
    Rank hearts_{Bind("m_HeartRankBtn/Text"), Bind("m_HeartRankBtn/Arrow")};
    Rank points_{Bind("m_PointRankBtn/Text"), Bind("m_PointRankBtn/Arrow")};
    engine::Refs<SquadSeat> list_squadSeat = BindAll("list_squadSeat");
    engine::Ref<engine::Button> btnEdit = Bind("btnEdit");
    engine::Ref<engine::Button> btnLeave = Bind("btnLeave");
    engine::Color m_DownColor = Value("m_DownColor", engine::kWhite);
    engine::Color m_UpColor = Value("m_UpColor", engine::kWhite);
    std::int64_t m_CurrentUID = 0;
};

}  // namespace braxel
