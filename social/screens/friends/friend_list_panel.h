#pragma once

#include <string>
#include <vector>

#include "engine/ui/recycling_list.h"
#include "social/friends/friends_repository.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The player's friends, the friend requests, and ways to find more friends.
class FriendListPanel : public engine::Component, public engine::ListSource {
public:
    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnHide() override;

    int GetNumberOfCells(engine::RecyclingList& list) override;
    float GetCellViewSize(engine::RecyclingList& list, int dataIndex) override;
    engine::Ref<engine::Object> GetCellView(engine::RecyclingList& list, int dataIndex,
                                            int cellIndex) override;

private:
    enum class Kind { Tab, Request, Friend, Text, InviteReward, PlayerIDInvite, Recommend };
    struct Row {
        Kind kind;
        std::int64_t uid = 0;
        std::string text;
        bool isFriendTab = false;
    };

    void RefreshRequestDataList();
    void RefreshViewList();
    void FillTab(engine::Object& cell, const Row& row);
    void FillRequest(engine::Object& cell, const protodata::AddFriendData& data);
    void FillFriend(engine::Object& cell, std::int64_t uid);
    void FillRecommend(engine::Object& cell, const FriendRecommendData& data);

    void AcceptRequest(std::int64_t uid);
    void DeleteFriend(const protodata::FriendData& data);
    void SortFriends();
    void EvaluateTutorialToPlay();
    void ScrollToInviteButton();

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::RecyclingList> m_ScrollView = Bind("m_ScrollView");
    engine::Ref<engine::Object> cells_ = Bind("m_ScrollView/Cells");
    std::vector<Row> m_ItemList;
    std::vector<protodata::AddFriendData> m_RequestData;  // includes those accepted on this card
    std::int64_t unfolded_ = 0;
    int order_ = 0;  // of the friends: by name, rank or activity
    bool m_IsShowRequest = true;
    bool m_IsShowFriend = true;
    bool isOutdated_ = true;
};

}  // namespace braxel
