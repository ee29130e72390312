#pragma once

#include "player/screens/leaderboard/rank_panel_item_cell.h"
#include "ui/kit/list_state.h"
#include "ui/kit/tabs.h"
#include "ui/panels/panel_scroll_rect_anim_ctrl.h"
#include "ui/panels/pop_up_card.h"

namespace braxel {

// The leagues of the mode that is selected in the lobby, Rapid or Blitz, and the leaderboard, which loads
// more rows as it is scrolled.
class RankPanel : public engine::Component {
public:
    void ShowLeaderBoard();  // starts at the first page of the selected scope

    void OnCreate() override;
    void OnStart() override;

private:
    void ShowHead();
    void InitShowLists();
    void Climb(float to);

    void AskForPage(int page);
    void ShowLeaderBoard(int page, const LeaderBoardRepository::Page& players);
    void OnFetchFailed();
    void OnSelected(int index);
    void Show(bool isMoreOnItsWay);
    void ShowSelfRank(bool show);

    engine::Ref<PopUpCard> card_ = Bind(".");
    engine::Ref<engine::Label> m_TxtTitle = Bind("m_TxtTitle");
    engine::Ref<engine::Label> m_TxtTime1 = Bind("m_TxtTime1");
    engine::Ref<engine::Label> m_TxtTime2 = Bind("m_TxtTime2");
    engine::Ref<Tabs> tabs_ = Bind("Tabs");
    engine::Ref<RankPanelScrollView> m_ScrollView = Bind("m_ScrollView");
    engine::Ref<PanelScrollRectAnimCtrl> m_PanelAnim = Bind("m_ScrollView");
    engine::Ref<ListState> state_ = Bind("State");
    engine::Ref<engine::Rect> m_SelfRankItem = Bind("m_SelfRankItem");
    engine::Ref<engine::Object> selfRow_ = Bind("m_SelfRankItem/Row");
    protodata::GameType mode_ = protodata::SLOW;
    int m_Page = 0;         // the last requested page
    bool isAsked_ = false;  // whether that page hasn't arrived yet
    std::vector<RankPanelItemData> m_RankingList;
};

}  // namespace braxel
