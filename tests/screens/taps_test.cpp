#include "chess/game/board_geometry.h"
#include "chess/game/i_board.h"
#include "tests/screens/game_visit.h"

namespace braxel {
namespace {

using namespace protodata;

// A tap applies to what the player saw when the finger touched the screen.
class TapsInAGame : public GameVisit {
protected:
    // Clicks twice on the same spot, even if the first click has covered it.
    void DoubleClick(const std::string& path) {
        const engine::Vec2 place = engine::ScreenPosition(engine::Driver::Find(path));
        driver.Tap(place);
        driver.Step(8);
        driver.Tap(place);
        driver.StepSeconds(0.6);
    }
    static engine::Vec2 At(Coord square) {
        return Played().Board().BoardCamera().WorldToScreen(Position(square));
    }
    static engine::Vec2 Middle(const std::string& part) {
        return engine::ScreenPosition(
            engine::Driver::Find("/Canvas/TurnFriendGamePanel/m_BottomRoot/" + part));
    }
};

TEST_F(TapsInAGame, ADoubleClickOpensACardAndLeavesItOpen) {
    struct Opener {
        std::string part;
        const char* card;
    };
    const auto expectOpen = [&](const std::string& root, const std::vector<Opener>& openers) {
        for (const Opener& opener : openers) {
            SCOPED_TRACE(opener.card);
            DoubleClick(root + opener.part);
            EXPECT_TRUE(PanelMgr::Instance().HasPanel(opener.card));
            PanelMgr::Instance().ClosePanel(opener.card);
        }
    };
    Play();
    expectOpen("/Canvas/TurnFriendGamePanel/", {{"RightSide/m_MenuBtn", "MenuPanel"},
                                                {"LeftSide/m_ResignBtn", "DrawAndResignPanel"},
                                                {"m_BottomRoot/Bar/m_EmotionBtn", "PlayEmotionPanel"}});
    Enter();
    expectOpen("/Canvas/PanelLayer/LobbyPanel/m_ScrollView/Viewport/m_PlayPage/m_Content/",
               {{"m_PopScrollCtrl/Mid", "RankPanel"},
                {"questsHolderGO/QuestBtn", "QuestPanel"},
                {"friendsHolderGO/FriendsBtn", "FriendListPanel"}});
}

// The opponent moves while the player is about to cancel a planned move.
TEST_F(TapsInAGame, ABarThatHasJustChangedIgnoresTaps) {
    settings.mutable_data()->set_friendgamemoveconfirmationswitch(true);
    Play();
    driver.Tap(At({1, 0}));
    driver.Tap(At({2, 2}));
    driver.StepSeconds(0.3);
    const engine::Vec2 cancel = Middle("m_ConfirmRoot/m_CancelBtn");
    OpponentMoves("a6");
    driver.StepSeconds(0.2);
    driver.Tap(cancel);
    driver.StepSeconds(0.5);
    EXPECT_TRUE(GameMgr::Instance().Service());
    EXPECT_EQ(engine::Driver::Find("/Canvas/PanelLayer").ChildCount(), 0u);
    EXPECT_EQ(Record().PieceSkinMode.Value(), PieceSkinShowMode::All) << "the button below it was pressed";
}

TEST_F(TapsInAGame, ANewQuestionIgnoresTapsMeantForTheBoard) {
    constexpr int kAgreed = Protocol::C2S_26_ASK_FOR_DRAW;
    Play();
    Record().OpponentDraw().SetValue(true);
    driver.StepSeconds(0.3);
    const auto& accept = driver.Find("/Canvas/PanelLayer/DrawPopPanel/m_Back/Buttons/m_ConfirmBtn");
    driver.Tap(engine::ScreenPosition(accept));
    driver.Tap({540, 1500});  // a tap that was meant for the board
    driver.StepSeconds(0.5);
    EXPECT_EQ(std::ranges::count(sent, kAgreed), 0);
    EXPECT_TRUE(PanelMgr::Instance().HasPanel("DrawPopPanel"));
    driver.Tap(accept);
    driver.StepSeconds(0.5);
    EXPECT_EQ(std::ranges::count(sent, kAgreed), 1);
}

TEST_F(TapsInAGame, TapsDuringTheOpponentsAnimationCount) {
    Play();
    OpponentMoves("a6");
    driver.Step();
    ASSERT_TRUE(Played().Board().IsMovingPiece());
    driver.Tap(At({1, 4}));
    driver.Tap(At({0, 3}));
    EXPECT_EQ(Played().OriginMoveCount(), 7);
}

}  // namespace
}  // namespace braxel
