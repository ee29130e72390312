#include "chess/uci_engine/position.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "tests/uci_engine/perft.h"

namespace uci_engine {

namespace {

std::set<std::string> MovesOf(std::string_view fen) {
    MoveList moves;
    Position::FromFen(fen)->GenerateMoves(moves);
    std::set<std::string> texts;
    for (const Move move : moves) texts.insert(move.ToText());
    return texts;
}

}  // namespace

TEST(Position, FindsEveryLegalMove) {
    const struct {
        const char* fen;
        int depth;
        std::uint64_t leaves;
    } cases[] = {
        {"rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1", 5, 4865609},
        {"r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1", 4, 4085603},
        {"8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1", 5, 674624},
        {"r3k2r/Pppp1ppp/1b3nbN/nP6/BBP1P3/q4N2/Pp1P2PP/R2Q1RK1 w kq - 0 1", 4, 422333},
        {"rnbq1k1r/pp1Pbppp/2p5/8/2B5/8/PPP1NnPP/RNBQK2R w KQ - 1 8", 4, 2103487},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(Perft(*Position::FromFen(test.fen), test.depth), test.leaves) << test.fen;
    }
}

TEST(Position, MovesPiecesOnBoardsThatNoGameReaches) {
    using testing::IsEmpty;
    using testing::UnorderedElementsAre;
    const struct {
        const char* what;
        const char* fen;
        testing::Matcher<std::set<std::string>> moves;
    } cases[] = {
        {"no kings", "8/8/8/8/8/1p6/8/N7 w KQkq - 0 1", UnorderedElementsAre("a1b3", "a1c2")},
        {"empty", "8/8/8/8/8/8/8/8 w - - 0 1", IsEmpty()},
        {"pawn on its last rank", "P7/8/8/8/8/8/8/8 w - - 0 1", IsEmpty()},
        {"pawn on its first rank", "8/8/8/8/8/8/8/P7 w - - 0 1", UnorderedElementsAre("a1a2")},
        {"the opponent's king is not captured", "k7/8/8/8/8/8/P7/R7 b - - 0 1",
         UnorderedElementsAre("a8a7", "a8b8", "a8b7")},
        {"the opponent stands in check", "k7/8/8/8/8/8/8/RK6 w - - 0 1",
         testing::AllOf(testing::SizeIs(10), testing::Not(testing::Contains("a1a8")))},
    };
    for (const auto& test : cases) EXPECT_THAT(MovesOf(test.fen), test.moves) << test.what;
}

TEST(Position, RefusesTextThatIsNoPosition) {
    for (const char* fen : {"", "8/8/8/8/8/8/8/8", "8/8/8/8/8/8/8/8/8 w", "ppppppppp/8/8/8/8/8/8/8 w",
                            "x7/8/8/8/8/8/8/8 w", "7pp/8/8/8/8/8/8/8 w", "startpos w"}) {
        EXPECT_FALSE(Position::FromFen(fen)) << fen;
    }
}

// A position that was reached by moves has the same key as the same position read from text.
TEST(Position, KeepsItsKeyUpToDate) {
    Position position = *Position::FromFen("r3k2r/1P6/8/8/4pP2/8/3P4/R3K2R b KQkq f3 0 1");
    for (const char* text : {"e4f3", "e1g1", "e8g8", "b7b8q", "g8h8", "d2d4"}) {
        const auto move = position.FindMove(text);
        ASSERT_TRUE(move) << text;
        position.MakeMove(*move);
    }
    const Position read = *Position::FromFen("rQ3r1k/8/8/8/3P4/5p2/8/R4RK1 b - d3 0 4");
    EXPECT_EQ(position.Key(), read.Key());
    EXPECT_EQ(position.PawnKey(), read.PawnKey());
    EXPECT_EQ(position.PieceSquareScore(), read.PieceSquareScore());
}

TEST(Position, EvaluatesExchanges) {
    const struct {
        const char* fen;
        const char* move;
        int worth;
    } cases[] = {
        {"1k1r4/1pp4p/p7/4p3/8/P5P1/1PP4P/2K1R3 w - - 0 1", "e1e5", 100},
        {"1k1r3q/1ppn3p/p4b2/4p3/8/P2N2P1/1PP1R1BP/2K1Q3 w - - 0 1", "d3e5", -220},
        {"4k3/8/8/3p4/4P3/8/8/4K3 w - - 0 1", "e4d5", 100},
        {"4k3/2p5/3p4/8/8/8/3R4/3RK3 w - - 0 1", "d2d6", -300},
        {"4k3/8/3r4/8/8/8/3R4/3RK3 w - - 0 1", "d2d6", 500},
    };
    for (const auto& test : cases) {
        const Position position = *Position::FromFen(test.fen);
        const Move move = *position.FindMove(test.move);
        EXPECT_TRUE(position.ExchangeWins(move, test.worth)) << test.fen;
        EXPECT_FALSE(position.ExchangeWins(move, test.worth + 1)) << test.fen;
    }
}

}  // namespace uci_engine
