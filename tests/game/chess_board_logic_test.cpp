#include "chess/game/chess_board_logic.h"

#include <gtest/gtest.h>

#include "chess/rules/fen_utility.h"
#include "tests/chess/boards.h"

namespace braxel {
namespace {

struct ChessBoardLogicTest : testing::Test {
    ChessBoardLogicTest() {
        board.onBoardChange.Add([this] { ++changes; });
    }

    ChessBoardLogic board;
    int changes = 0;
};

TEST_F(ChessBoardLogicTest, ReadsAsTheStartOfAGameWithoutAPosition) {
    EXPECT_EQ(board.MoveCount(), 0);
    EXPECT_EQ(board.PGN(), "");
    EXPECT_EQ(board.FEN(), FenUtility::startFen);
    EXPECT_FALSE(board.InCheck());
    EXPECT_THROW(board.LastMove(), std::exception);
}

TEST_F(ChessBoardLogicTest, AnnouncesEachChangeOnce) {
    board.LoadFromPGN("1. e4");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(board.MakeMove("e5").Algebraic(), "e7e5");
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(board.MakeMove("e5").IsInvalid());
    board.UnmakeMove("Nf3");
    EXPECT_EQ(changes, 2) << "no such moves";
    EXPECT_EQ(board.MoveCount(), 2);
    EXPECT_EQ(board.PGNNotationFromMove(board.LastMove()), "e5");
    EXPECT_EQ(changes, 2);

    board.UnmakeMove("e5");
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(board.PGN(), "1. e4 ");
    board.UnmakeMove(board.LastMove());
    board.UnmakeMove("e4");
    EXPECT_EQ(changes, 4);
    EXPECT_EQ(board.FEN(), FenUtility::startFen);
}

TEST_F(ChessBoardLogicTest, ClampsTheIndexOfEarlierPositions) {
    board.LoadFromPGN("");
    EXPECT_EQ(board.GetHistoryBoard(4).GameMoveHistory().size(), 0u);
    board.LoadFromPGN("1. e4 e5 2. Nf3");
    EXPECT_EQ(Text(board.GetHistoryBoard(-5).GameMoveHistory()), "e2e4");
    EXPECT_EQ(Text(board.GetHistoryBoard(1).GameMoveHistory()), "e2e4 e7e5");
    EXPECT_EQ(Text(board.GetHistoryBoard(9).GameMoveHistory()), "e2e4 e7e5 g1f3");
    EXPECT_EQ(board.IndexAtMove(2).Algebraic(), "g1f3");
    EXPECT_TRUE(board.IndexAtMove(-1).IsInvalid());
    EXPECT_TRUE(board.IndexAtMove(3).IsInvalid());
}

TEST_F(ChessBoardLogicTest, CountsTheMovesOfEachSide) {
    board.LoadFromPGN("1. e4");
    EXPECT_EQ(board.WhiteMoveCount(), 1);
    EXPECT_EQ(board.BlackMoveCount(), 0);
    board.LoadFromFen("4k3/8/8/8/8/8/8/4K3 b - - 0 1");
    board.MakeMove("Kd7");
    EXPECT_EQ(board.WhiteMoveCount(), 0);
    EXPECT_EQ(board.BlackMoveCount(), 1);
}

TEST_F(ChessBoardLogicTest, TellsMateFromStalemate) {
    board.LoadFromPGN("1. f3 e5 2. g4 Qh4");
    EXPECT_TRUE(board.InCheck() && board.IsInCheckmate() && !board.IsInStalemate());
    board.LoadFromFen("7k/5Q2/8/8/8/8/8/4K3 b - - 0 1");
    EXPECT_TRUE(!board.InCheck() && !board.IsInCheckmate() && board.IsInStalemate());
    EXPECT_EQ(board.FindKing(), Coord(7, 7));
    EXPECT_EQ(board.FindKing(Piece::White), Coord(4, 0));
}

}  // namespace
}  // namespace braxel
