/*
 * Checks a search for forced mates on boards that may lack some squares. MatingMoves has to name
 * the first moves that mate within a number of moves, and BestReply the defence that leaves the
 * attacker the fewest ways to win. The set of squares is part of the problem: one position can be
 * mate on two ranks and not on the full board.
 */
#include "chess/rules/mate_search.h"

#include <gtest/gtest.h>

#include "chess/rules/bitboard.h"
#include "chess/rules/board_representation.h"
#include "tests/chess/boards.h"

namespace braxel {

namespace {

constexpr std::uint64_t fullBoard = ~std::uint64_t{0};
constexpr std::uint64_t firstAndLastRank = 0xff000000000000ff;

}  // namespace

TEST(MateSearch, FindsEveryFirstMoveThatForcesMateInTime) {
    struct Case {
        const char* about;
        const char* fen;
        std::uint64_t squares;
        int within;
        const char* moves;
    };
    // With only two ranks h1h8 mates, because a7 and b7 don't exist. In the sacrifice, a1a6 is met
    // by bxa6 and b7 mate, or by a bishop move and Rxa7 mate.
    for (const Case& c : std::initializer_list<Case>{
             {"the king can step off the last rank", "k7/8/8/8/8/8/8/K6R w - - 0 1", fullBoard, 1, ""},
             {"its escapes lead off the board", "k7/8/8/8/8/8/8/K6R w - - 0 1", firstAndLastRank, 1, "h1h8"},
             {"a quiet sacrifice", "kbK5/pp6/1P6/8/8/8/8/R7 w - - 0 1", fullBoard, 2, "a1a6"},
             {"too few moves", "kbK5/pp6/1P6/8/8/8/8/R7 w - - 0 1", fullBoard, 1, ""},
             {"no piece can stop on a missing square", "k7/1b6/8/8/8/8/8/K6R w - - 0 1",
              firstAndLastRank & ~Bit(BoardRepresentation::c8), 1, "h1h8"},
             {"stalemate wins nothing", "7k/5K2/6P1/8/8/8/8/8 w - - 0 1", fullBoard, 1, ""},
             {"only an underpromotion would mate", "8/5P1k/5K2/8/8/8/8/6R1 w - - 0 1", 0, 1, ""},
         }) {
        EXPECT_EQ(Text(MateSearch(FromFen(c.fen), c.squares).MatingMoves(c.within)), c.moves) << c.about;
    }
}

TEST(MateSearch, DefendsAsLongAsItCan) {
    // On a6 the rook mates at once. After a8 white has two ways to win, and after b8 only one.
    MateSearch flight(FromFen("8/k7/2K5/8/8/8/8/7R b - - 0 1"), fullBoard);
    // After Kb8 only Ra1 wins in time, as Kc8 is forced and Ra8 mates. After Ka8 both Kb6 and Kc7
    // win.
    EXPECT_EQ(flight.BestReply(2).Algebraic(), "a7b8");

    MateSearch mated(FromFen("k6R/8/8/8/8/8/8/K7 b - - 0 1"), firstAndLastRank);
    EXPECT_TRUE(mated.IsMated());
    EXPECT_TRUE(mated.BestReply(1).IsInvalid());
}

}  // namespace braxel
