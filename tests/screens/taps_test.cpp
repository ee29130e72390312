#include "chess/game/board_geometry.h"
#include "chess/game/chess_game_service.h"
#include "chess/game/i_board.h"
#include "framework/braxel.h"
#include "tests/screens/game_visit.h"

namespace braxel {
namespace {

using namespace protodata;

// A tap means what the player saw when the finger went down.
class TapsInAGame : public GameVisit {
protected:
    static IGame& Played() { return GameMgr::Instance().Game(); }
    static engine::Vec2 At(Coord square) {
        return Played().Board().BoardCamera().WorldToScreen(Position(square));
    }
    static engine::Vec2 Middle(const std::string& part) {
        return engine::ScreenPosition(engine::Driver::Find("/Canvas/TurnFriendGamePanel/m_BottomRoot/" + part));
    }
    static void OpponentMoves(const std::string& move) {
        S2C_15_game_move_notify news;
        news.set_uid(kGame);
        news.set_move(move);
        news.set_moveindex(Played().OriginMoveCount() + 1);
        news.set_waitouttime(TimeMgr::Instance().TimeStamp() + 3000);
        Braxel::ChessGameService().MakeOpponentMove(news);
    }
};

// The opponent moves while the player is about to cancel a planned move.
TEST_F(TapsInAGame, ABarThatChangesByItselfTakesNoTapForAMoment) {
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
}

TEST_F(TapsInAGame, AQuestionTakesNoTapMeantForWhatItCovers) {
    Play();
    PlayingGameRepository::Instance().Get(kGame)->OpponentDraw().SetValue(true);
    driver.StepSeconds(0.3);
    const auto& accept = driver.Find("/Canvas/PanelLayer/DrawPopPanel/m_Back/Buttons/m_ConfirmBtn");
    driver.Tap(accept);
    driver.Tap({540, 1500});  // a move on the board
    driver.StepSeconds(0.5);
    EXPECT_THAT(sent, testing::IsEmpty());
    EXPECT_TRUE(PanelMgr::Instance().HasPanel("DrawPopPanel"));
    driver.Tap(accept);
    driver.StepSeconds(0.5);
    EXPECT_THAT(sent, testing::ElementsAre(26));
}

TEST_F(TapsInAGame, WhatIsTappedWhileAPieceSlidesCounts) {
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
