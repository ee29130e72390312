/*
 * Checks the generator by counting whole move trees and by comparing exact move lists. The counts
 * reveal that something is wrong somewhere, while the short positions show which rule is
 * concerned: pins, checks, castling, en passant or promotion. Further cases cover boards without
 * kings or with pawns on the outer ranks, and the lists of targets that the board offers for a
 * single piece. Moves are mostly compared as text, so the order in which they are generated
 * matters.
 */
#include "chess/rules/move_generator.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "chess/rules/fen_utility.h"
#include "tests/chess/boards.h"
#include "tests/chess/perft.h"

namespace braxel {
namespace {

TEST(MoveGenerator, CountsEveryPositionOfTheMoveTree) {
    const struct {
        std::string_view fen;
        std::vector<std::uint64_t> leaves;
    } cases[] = {
        {FenUtility::startFen, {20, 400, 8902, 197281, 4865609, 119060324}},
        {"r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1", {48, 2039, 97862, 4085603}},
        {"8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1", {14, 191, 2812, 43238, 674624}},
    };
    for (const auto& [fen, leaves] : cases) {
        // One board serves all depths. Perft makes and takes back moves on it, so an undo that
        // leaves something behind would spoil the later counts as well.
        BoardLogic board = FromFen(fen);
        for (std::size_t depth = 1; depth <= leaves.size(); ++depth) {
#ifndef __OPTIMIZE__
            // Of the counts above, only the 119060324 leaves at depth 6 from the initial position
            // exceed this limit. That depth is therefore counted in optimized builds only.
            if (leaves[depth - 1] > 10'000'000) continue;  // takes minutes
#endif
            EXPECT_EQ(Perft(board, static_cast<int>(depth)), leaves[depth - 1]) << fen << " depth " << depth;
        }
    }
}

TEST(MoveGenerator, ListsMovesInTheirOrder) {
    const struct {
        const char* why;
        std::string_view fen;
        std::string_view moves;
    } cases[] = {
        {"kinds of pieces one after the other", "8/8/8/8/8/k7/7P/K5RN w - - 0 1",
         "a1b1 g1g2 g1g3 g1g4 g1g5 g1g6 g1g7 g1g8 g1f1 g1e1 g1d1 g1c1 g1b1 h1g3 h1f2 h2h3 h2h4"},
        {"a pinned rook stays on its file", "3nrn2/8/8/8/8/3p1p2/3PRP2/3NKN2 w - - 0 1",
         "e2e3 e2e4 e2e5 e2e6 e2e7 e2e8 d1c3 d1e3 d1b2 f1e3 f1g3 f1h2"},
        {"the king alone answers a double check", "4r2k/8/8/8/8/3n4/7R/4K3 w - - 0 1", "e1d1 e1f1 e1d2"},
        {"and one by two knights", "7k/8/8/8/8/R2n1n2/8/4K3 w - - 0 1", "e1e2 e1d1 e1f1"},
        {"block, capture, no step back along the line, no castling", "4k3/8/8/8/1b6/8/P7/R3K1N1 w Q - 0 1",
         "e1e2 e1d1 e1f1 e1f2"},
        {"a knight blocks and captures", "4k3/8/8/8/1b6/3P4/N3PP2/3RKR2 w - - 0 1", "d1d2 a2b4 a2c3"},
        {"castling on both sides", "4k3/8/8/8/8/8/3PPP2/R3K2R w KQ - 0 1",
         "e1d1 e1c1 e1f1 e1g1 a1a2 a1a3 a1a4 a1a5 a1a6 a1a7 a1a8 a1b1 a1c1 a1d1 h1h2 h1h3 h1h4 h1h5 h1h6 "
         "h1h7 "
         "h1h8 h1g1 h1f1 d2d3 d2d4 e2e3 e2e4 f2f3 f2f4"},
    };
    for (const auto& [why, fen, moves] : cases) {
        // The expected texts follow the order of generation: the king, then sliding pieces, then
        // knights, then pawns. Castling comes right after the king's step in the same direction,
        // as in "e1d1 e1c1". A change of this order fails here even if the moves are right.
        EXPECT_EQ(Text(MoveGenerator().GenerateMoves(FromFen(fen))), moves) << why;
    }
}

TEST(MoveGenerator, KnowsWhenSpecialMovesAreLegal) {
    using Flag = Move::Flag;
    // Squares are numbered from a1 = 0, so these are e1g1 and e1c1.
    constexpr Move kingside(4, 6, Flag::Castling), queenside(4, 2, Flag::Castling);
    constexpr Move enPassant(33, 42, Flag::EnPassantCapture);  // b5c6
    const struct {
        const char* why;
        std::string_view fen;
        Move move;
        bool isLegal;
    } cases[] = {
        {"free", "4k3/8/8/8/8/8/8/4K2R w K - 0 1", kingside, true},
        {"no right", "4k3/8/8/8/8/8/8/4K2R w - - 0 1", kingside, false},
        {"f1 attacked", "4kr2/8/8/8/8/8/8/4K2R w K - 0 1", kingside, false},
        {"g1 attacked", "4k1r1/8/8/8/8/8/8/4K2R w K - 0 1", kingside, false},
        {"no rook in the corner", "4k3/8/8/8/8/8/8/4K2N w K - 0 1", kingside, false},
        {"an opponent's rook in the corner", "4k3/8/8/8/8/8/6P1/4KB1r w KQ - 0 1", queenside, false},
        {"b1 occupied", "4k3/8/8/8/8/8/8/RN2K3 w Q - 0 1", queenside, false},
        {"b1 attacked", "1r2k3/8/8/8/8/8/8/R3K3 w Q - 0 1", queenside, true},
        {"king elsewhere", "4k3/8/8/8/8/8/4K3/R6R w KQ - 0 1", Move(12, 14, Flag::Castling), false},

        {"free", "4k3/8/8/1Pp5/8/8/8/4K3 w - c6 0 1", enPassant, true},
        {"opens the rank", "4k3/8/8/KPp4r/8/8/8/8 w - c6 0 1", enPassant, false},
        {"opens a diagonal", "4k3/8/1b6/1Pp5/8/4K3/8/8 w - c6 0 1", enPassant, false},
        {"takes the checking pawn", "4k3/8/8/1Pp5/3K4/8/8/8 w - c6 0 1", enPassant, true},
        {"does not answer a bishop's check", "b3k3/8/8/1Pp5/4K3/8/8/8 w - c6 0 1", enPassant, false},
        {"nothing to take", "4k3/8/8/1P6/8/8/8/4K3 w - c6 0 1", enPassant, false},
    };
    for (const auto& [why, fen, move, isLegal] : cases) {
        const auto moves = MoveGenerator().GenerateMoves(FromFen(fen));
        // The count is compared with a bool, so a legal move must be listed exactly once. A
        // duplicate gives 2 and fails just as a missing move does.
        EXPECT_EQ(std::ranges::count(moves, move), isLegal) << fen << ": " << why;
    }
}

TEST(MoveGenerator, LeavesOutQuietMovesWhenAsked) {
    EXPECT_TRUE(MoveGenerator().GenerateMoves(FromFen(FenUtility::startFen), false).empty());
    const BoardLogic board = FromFen("4k3/8/8/2pP4/8/5n2/6P1/R3K2R w KQ c6 0 1");
    // The knight on f3 gives check, and g2f3 is the only capture that answers it.
    EXPECT_EQ(Text(MoveGenerator().GenerateMoves(board, false)), "g2f3");
}

// Puzzles and lessons have positions that can't occur in a game.
TEST(MoveGenerator, HandlesPositionsThatNoGameReaches) {
    // Without a king there is no check to respect, and castling rights in the FEN must not produce
    // moves. A pawn on its own first rank goes one square, c1c2, and one on the last rank doesn't
    // move. In the last position the rook may even take the king on e8.
    const struct {
        std::string_view fen;
        std::string_view moves;
    } cases[] = {
        {"8/8/8/8/8/8/8/8 w - - 0 1", ""},
        {"8/8/8/8/4r3/8/4N3/8 w - - 0 1", "e2d4 e2f4 e2g3 e2g1 e2c3 e2c1"},
        {"P7/8/8/8/8/8/8/p1P5 w KQkq - 0 1", "c1c2"},
        {"P7/8/8/8/8/8/8/p1P5 b KQkq - 0 1", ""},
        {"8/8/8/8/8/8/8/1k1K4 w - - 0 1", "d1d2 d1e1 d1e2"},
        {"R3k3/8/8/8/8/8/8/7N w - - 0 1", "a8a7 a8a6 a8a5 a8a4 a8a3 a8a2 a8a1 a8b8 a8c8 a8d8 a8e8 h1g3 h1f2"},
    };
    for (const auto& [fen, moves] : cases) {
        EXPECT_EQ(Text(MoveGenerator().GenerateMoves(FromFen(fen))), moves) << fen;
    }
}

TEST(MoveGenerator, MarksBlockedTargetsAndPremoveTargets) {
    // Turns a name into a square number: "d2" gives 3 + 1 * 8 = 11.
    const auto square = [](std::string_view name) { return name[0] - 'a' + (name[1] - '1') * 8; };
    const struct {
        std::string_view fen;
        std::string_view piece;
        // The result of GetAllPossibleMoves. A promotion appears four times for each target,
        // because Text doesn't show the piece that the pawn turns into.
        std::string_view possible;
        // The result of GetRuleMoves, which goes by the way the piece moves. It includes targets
        // held by own pieces, such as e1e2 at the start, and a pawn's diagonal steps to empty
        // squares. Each list ends with the square of the piece itself, such as d2d2.
        std::string_view rule;
    } cases[] = {
        // A pinned bishop: first the legal targets, nearest first, and then those that the pin forbids.
        {"4k3/8/8/b7/8/8/3B4/4K3 w - - 0 1", "d2", "d2c3 d2b4 d2a5 d2e3! d2f4! d2g5! d2h6! d2c1!",
         "d2c3 d2b4 d2a5 d2e1 d2e3 d2f4 d2g5 d2h6 d2c1 d2d2"},
        {FenUtility::startFen, "e1", "", "e1e2 e1d1 e1c1 e1f1 e1g1 e1d2 e1f2 e1e1"},
        {FenUtility::startFen, "e2", "e2e3 e2e4", "e2e3 e2e4 e2d3 e2f3 e2e2"},
        // Black's moves can be shown while white is to move, but without en passant.
        {"4k3/8/8/8/1Pp5/8/8/4K3 w - b3 0 1", "c4", "c4c3", "c4c3 c4b3 c4d3 c4c4"},
        {"1n2k3/P7/8/8/8/8/8/4K3 w - - 0 1", "a7", "a7a8 a7a8 a7a8 a7a8 a7b8 a7b8 a7b8 a7b8",
         "a7a8 a7a8 a7a8 a7a8 a7b8 a7b8 a7b8 a7b8 a7a7"},
        // The castling rights exist, but the king isn't on its initial square.
        {"4k3/8/8/8/8/8/K7/8 w KQ - 0 1", "a2", "a2a3 a2a1 a2b2 a2b1 a2b3", "a2a3 a2a1 a2b2 a2b1 a2b3 a2a2"},
    };
    for (const auto& [fen, piece, possible, rule] : cases) {
        const BoardLogic board = FromFen(fen);
        EXPECT_EQ(Text(board.GetAllPossibleMoves(square(piece))), possible) << fen << ' ' << piece;
        EXPECT_EQ(Text(board.GetRuleMoves(square(piece))), rule) << fen << ' ' << piece;
    }
}

}  // namespace
}  // namespace braxel
