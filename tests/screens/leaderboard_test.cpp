#include "engine/app/screen.h"
#include "engine/ui/scroll_view.h"
#include "player/screens/leaderboard/rank_panel.h"
#include "tests/screens/lobby_visit.h"

#include <numeric>

namespace braxel {
namespace {

using namespace protodata;

constexpr int kPageSize = 20, kPages = 3;

class LeagueVisit : public LobbyVisit {
protected:
    LeagueVisit() { answeredByTest = {Protocol::C2S_172_GET_RANKING_LIST}; }

    static S2C_173_get_ranking_list Page(int page) {
        S2C_173_get_ranking_list reply;
        reply.set_totalpage(kPages);
        for (int i = 0; i < kPageSize; ++i) {
            auto& player = *reply.add_rankinglist();
            player.set_rank(page * kPageSize + i);
            player.set_uid(1000 + player.rank());
        }
        reply.mutable_selfrankinglistitem()->set_rank(41);
        return reply;
    }
    void AnswerPage(int page) {
        EXPECT_EQ(Sent<C2S_172_get_ranking_list>().page(), page);
        Answer(Page(page));
    }
    static RankPanelScrollView& Rows() {
        return engine::Driver::Find<RankPanelScrollView>(
            "/Canvas/PanelLayer/RankPanel/m_Back/Room/List/m_ScrollView");
    }
    static std::vector<int> Ranks() {
        std::vector<int> ranks;
        for (const auto& row : Rows().Items()) {
            if (row.m_LeaderEntity) ranks.push_back(row.m_LeaderEntity->Rank);
        }
        return ranks;
    }
    static std::vector<int> UpTo(int count) {
        std::vector<int> ranks(static_cast<std::size_t>(count));
        std::iota(ranks.begin(), ranks.end(), 1);
        return ranks;
    }
    void ScrollToEnd() {
        Rows().ScrollTo(static_cast<int>(Rows().Items().size()), 0.1f, {}, 1);
        driver.StepSeconds(0.3);
    }
    void OpenLeaderBoard() {
        Enter();
        PanelMgr::Instance().OpenPanel("RankPanel");
        driver.StepSeconds(0.5);
        driver.Tap("/Canvas/PanelLayer/RankPanel/m_Back/Tabs/LeaderBoard");
    }
};

TEST_F(LeagueVisit, TheAdviceBelowTheLeaguesFitsTheWindow) {
    Enter();
    PanelMgr::Instance().OpenPanel("RankPanel");
    const glm::ivec2 window = engine::Screen::Get().WindowSize();
    for (const bool isTall : {true, false, true}) {
        driver.Resize(isTall ? window : glm::ivec2(window.x, window.x * 4 / 3));
        driver.StepSeconds(0.5);
        EXPECT_EQ(Rows().Items().back().form == RankPanelItemData::Form::Advice, isTall);
    }
}

TEST_F(LeagueVisit, PagesAreLoadedInOrderUpToTheLast) {
    OpenLeaderBoard();
    AnswerPage(0);
    ScrollToEnd();
    Sent<C2S_172_get_ranking_list>();
    Answer<S2C_173_get_ranking_list>(CODE_8_SERVER_ERROR);
    EXPECT_EQ(Ranks(), UpTo(kPageSize));
    for (int page = 1; page < kPages; ++page) {
        Rows().JumpTo(0);
        ScrollToEnd();
        AnswerPage(page);
        EXPECT_EQ(Ranks(), UpTo((page + 1) * kPageSize));
    }
    Rows().JumpTo(0);
    ScrollToEnd();
    EXPECT_TRUE(IsSilent());
}

TEST_F(LeagueVisit, ADragFoldsTheHeaderAwayBeforeItScrolls) {
    OpenLeaderBoard();
    AnswerPage(0);
    const engine::Rect& title = driver.Find("/Canvas/PanelLayer/RankPanel/m_Back/Top").GetRect();
    const auto inset = [] { return -Rows().GetScroller().GetRect().OffsetMax().y; };
    const float open = inset();
    const auto drag = [&](float way) { driver.Drag({540, 1300}, {540, 1300 + way}); };
    drag(250);
    EXPECT_EQ(title.LocalScale().y, 0);
    EXPECT_LT(inset(), open);
    drag(300);
    EXPECT_EQ(inset(), 0);
    drag(300);
    EXPECT_GT(Rows().GetScroller().Position(), 0);

    Rows().JumpTo(0);
    for (int i = 0; i < 3; ++i) drag(-250);
    EXPECT_EQ(title.LocalScale().y, 1);
    EXPECT_EQ(inset(), open);
}

TEST_F(LeagueVisit, APageOfTheOldScopeIsDropped) {
    OpenLeaderBoard();
    AnswerPage(0);
    ScrollToEnd();
    Sent<C2S_172_get_ranking_list>();
    PanelMgr::Instance().OpenPanel("RankTypePanel");
    driver.StepSeconds(0.3);
    driver.Tap("/Canvas/PanelLayer/RankTypePanel/m_Back/m_CountryBtn");
    Answer(Page(1));
    EXPECT_TRUE(Ranks().empty());
    EXPECT_EQ(Sent<C2S_172_get_ranking_list>().ranktype(), COUNTRY_RANK);
    Answer(Page(0));
    EXPECT_EQ(Ranks(), UpTo(kPageSize));
    EXPECT_TRUE(IsSilent());
}

TEST_F(LobbyVisit, ABossThatUnfoldsOverTheLowerEdgeStaysInView) {
    account.mutable_userdata()->set_bosstier(2);
    Enter();
    PanelMgr::Instance().OpenPanel("PuzzleRankPanel");
    driver.StepSeconds(1);
    const std::string list = "/Canvas/PanelLayer/PuzzleRankPanel/m_Back/List";
    const engine::Rect& view = driver.Find(list).GetRect();
    const auto bottom = [&](const engine::Object& boss) {
        return view.ToLocal(boss.GetRect().WorldCorners()[0]).y - view.GetArea().y;
    };
    const auto bosses = driver.Find(list + "/m_BotParent").Children();
    driver.Tap(*bosses[1]);  // closes the player's own boss
    driver.StepSeconds(0.5);
    const auto hidden = std::ranges::find_if(bosses, [&](const auto& boss) { return bottom(*boss) < 0; });
    ASSERT_NE(hidden, bosses.end());
    const engine::Object& lowest = **std::prev(hidden);
    driver.Tap(lowest);
    driver.StepSeconds(0.5);
    EXPECT_GT(lowest.GetRect().Size().y, 700);
    EXPECT_GE(bottom(lowest), -1);
}

TEST_F(LobbyVisit, AnOpenLeaderboardShowsTheNewPuzzlesOfTheLastBoss) {
    protodata::UserData& user = *account.mutable_userdata();
    user.set_bosstier(1);
    user.set_bossstage(1);
    user.set_bosspuzzle(9);
    user.set_puzzlecd(TimeMgr::Instance().TimeStamp() + 60);
    Enter();
    PanelMgr::Instance().OpenPanel("PuzzleRankPanel");
    const auto progress = [] {
        const engine::Object& bosses =
            engine::Driver::Find("/Canvas/PanelLayer/PuzzleRankPanel/m_Back/List/m_BotParent");
        return bosses.Children().front()->Find<engine::Label>("Surface/m_TopStage/TopStagePuzzle")->Text();
    };
    driver.StepSeconds(0.5);
    EXPECT_TRUE(progress().ends_with("#9")) << progress();
    OwnPlayer().BossPuzzle.SetValue(1);
    OwnPlayer().PuzzleCD.SetValue(0);
    driver.StepSeconds(0.5);
    EXPECT_TRUE(progress().ends_with("#1")) << progress();
}

}  // namespace
}  // namespace braxel
