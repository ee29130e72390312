#pragma once

#include "engine/render/image.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "player/leader_board_repository.h"
#include "player/screens/leaderboard/league_view.h"
#include "ui/kit/player_info.h"
#include "ui/kit/rank_row.h"

namespace braxel {

// A row of "RankPanel": a league, the mascot's advice below the leagues, the leaderboard's scope, a player,
// or a placeholder for one that is loading.
struct RankPanelItemData {
    enum class Form { League, Advice, Scope, Player, Loading };

    Form form = Form::Loading;
    protodata::GameType m_Mode = protodata::SLOW;
    int m_Rank = 0;        // the league, from 7 up to 1
    int m_FilterMode = 0;  // a LeaderBoardRepository::Scope
    std::shared_ptr<const LeaderEntity> m_LeaderEntity;
};

struct RankPanelContext {
    float climbed = 0;  // how far the line is lit, in leagues
};

// A league on the player's way up.
class RankLeagueRow : public LeagueView {
public:
    void Show(protodata::GameType mode, int league, float climbed);
    void Jump();  // if it is the player's own league

private:
    engine::Ref<engine::Rect> rail_ = Bind("Rail");
    engine::Ref<engine::Image> m_ImgSliderFill = Bind("Rail/m_ImgSliderFill");
    float pitch_ = Value("pitch", 158.46f);  // the distance between two rows
    float ownSize_ = Value("ownSize", 176.f);
    float size_ = Value("size", 128.f);
    float aheadAlpha_ = Value("aheadAlpha", 0.4f);
};

// A player in a leaderboard.
void ShowLeader(engine::Object& row, const LeaderEntity& leader);

class RankPanelItemCell : public engine::Cell<RankPanelItemData, RankPanelContext> {
public:
    void Initialize() override;
    void UpdateContent(const RankPanelItemData& item) override;
    void Jump();  // the head of the player's league, and the mascot

private:
    void ShowAdvice(protodata::GameType mode);
    void ShowScope(int mode);

    engine::Ref<RankLeagueRow> league_ = Bind("m_ItemRoot");
    engine::Ref<engine::Object> advice_ = Bind("Advice");
    engine::Ref<engine::Object> m_RankingRoot = Bind("m_RankingRoot");
    engine::Ref<engine::Object> head_ = Bind("m_RankingRoot/Head");
    engine::Ref<engine::Button> m_ToggleRoot = Bind("m_ToggleRoot");
    engine::Ref<engine::Label> m_FilterText = Bind("m_ToggleRoot/m_FilterText");
    engine::Ref<engine::Image> m_FilterIcon = Bind("m_ToggleRoot/m_FilterIcon");
    engine::Ref<engine::Object> loading_ = Bind("Loading");
    std::shared_ptr<const LeaderEntity> leader_;
};

class RankPanelScrollView : public engine::ScrollListView<RankPanelItemData, RankPanelContext> {};

}  // namespace braxel
