/*
 * Checks the board by printing its whole state as text and comparing the texts. Random legal games
 * send positions through FEN and moves through SAN, are replayed from PGN and are then taken back
 * move by move. The remaining tests pin down the packed state bits, the captured pieces, access to
 * earlier positions, and which moves are refused or accepted. A field that Describe doesn't print
 * isn't compared, so new board state has to be added there.
 */
#include "chess/rules/board_logic.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "chess/rules/fen_utility.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "tests/chess/boards.h"

namespace braxel {
namespace {

// Returns the complete state of a board as text, with the piece lists in a fixed order.
std::string Describe(const BoardLogic& board) {
    // FEN covers only the squares and the fields of the position. The king squares and piece lists
    // are kept besides, so they are printed too and show when they no longer agree with the
    // squares.
    std::string text = FenUtility::CurrentFen(board);
    for (int colour = 0; colour < 2; ++colour) {
        text += " K" + std::to_string(board.KingSquare(colour));
        for (const int type : {Piece::Pawn, Piece::Knight, Piece::Bishop, Piece::Rook, Piece::Queen}) {
            const PieceList& list = board.GetPieceList(type, colour);
            std::vector<int> squares(list.begin(), list.end());
            std::ranges::sort(squares);
            text += " |";
            for (const int square : squares) text += ' ' + std::to_string(square);
        }
    }
    return text + " state " + std::to_string(board.CurrentGameState()) + " plies " +
           std::to_string(board.PlyCount()) + " moves " + std::to_string(board.GameMoveHistory().size());
}

TEST(BoardLogic, RandomGamesCanBeTakenBackAndReadAgain) {
    std::mt19937 random(7);
    for (int game = 0; game < 60; ++game) {
        BoardLogic board = FromFen(FenUtility::startFen);
        std::vector<std::string> before;
        for (int ply = 0; ply < 200; ++ply) {
            const auto moves = MoveGenerator().GenerateMoves(board);
            if (moves.empty()) break;
            // Stored before the move, so that before[n] is the position after n moves and the undo
            // loop can compare from the end of the list.
            before.push_back(Describe(board));
            const std::string fen = FenUtility::CurrentFen(board);
            ASSERT_EQ(FenUtility::CurrentFen(FromFen(fen)), fen);
            const Move move = moves[random() % moves.size()];
            const std::string san = PGNCreator::NotationFromMove(board, move);
            ASSERT_EQ(PGNLoader::MoveFromAlgebraic(board, san), move) << san << " in " << before.back();
            board.MakeMove(move);
        }

        const BoardLogic replayed = FromPGN(PGNCreator::CreatePGN(board));
        ASSERT_EQ(Describe(replayed), Describe(board));
        for (; !before.empty(); before.pop_back()) {
            ASSERT_TRUE(board.UnmakeMove(board.LastMove()));
            ASSERT_EQ(Describe(board), before.back());
        }
        EXPECT_FALSE(board.UnmakeMove(board.LastMove()));
    }
}

TEST(BoardLogic, KeepsCastlingRightsAndTheEnPassantFile) {
    const struct {
        std::string_view movetext;
        // Bits 0 and 1 are White's rights to castle kingside and queenside, bits 2 and 3 are
        // Black's. Bits 4 to 7 hold the file, counted from 1, of a pawn that has just moved two
        // squares, or 0. After 1. e4 that is 5 << 4 = 80, and with all four rights 95.
        std::uint32_t bits;
    } cases[] = {
        {"", 0b1111},
        {"1. e4", 5 << 4 | 0b1111},
        {"1. e4 e6", 0b1111},
        {"1. Nf3 Nf6 2. g3 g6 3. Bg2 Bg7 4. O-O", 0b1100},
        {"1. a4 h5 2. Ra3", 0b1101},
        {"1. a4 h5 2. Ra3 Rh6", 0b1001},
        {"1. g3 b6 2. Bg2 Bb7 3. Bxb7 a6 4. Bxa8", 0b0111},
    };
    for (const auto& [movetext, bits] : cases) {
        EXPECT_EQ(FromPGN(movetext).CurrentGameState() & 255, bits) << movetext;
    }
}

TEST(BoardLogic, ReportsCaptures) {
    BoardLogic board = FromPGN("1. e4 d5 2. exd5");
    EXPECT_TRUE(board.LastHasCapture());
    EXPECT_FALSE(board.LastHasCaptureNotPawn());
    board = FromPGN("1. e4 d5 2. exd5 Qxd5 3. Nc3 Qxd2 4. Bxd2");
    EXPECT_TRUE(board.LastHasCaptureNotPawn());
    // The list of a colour holds what that colour took: White a pawn (18) and the queen (23),
    // Black two white pawns (10 each).
    EXPECT_EQ(board.GetCapuredList(Piece::White), (std::vector{18, 23}));
    EXPECT_EQ(board.GetCapuredList(Piece::Black), (std::vector{10, 10}));
    EXPECT_EQ(board.GetAllCapturedCount(), 4);
    EXPECT_EQ(board.PieceCount(), 28);

    board = FromPGN("1. e4 a6 2. e5 d5 3. exd6");
    EXPECT_FALSE(board.LastHasCapture()) << "nothing stood on the target square";
    EXPECT_EQ(board.GetCapuredList(Piece::White), std::vector{18});

    // Black moves first in this position.
    board = FromFen("4k3/8/8/3p4/4P3/8/8/4K3 b - - 0 1");
    board.MakeMove(PGNLoader::MoveFromAlgebraic(board, "dxe4"));
    // Black made the first move here, so the capturing side can't be derived from whether the
    // index of the move is even.
    EXPECT_EQ(board.GetCapuredList(Piece::Black), std::vector{10});
    EXPECT_TRUE(board.GetCapuredList(Piece::White).empty());
}

TEST(BoardLogic, EarlierPositionsStartWhereTheBoardWasLoaded) {
    const std::string loaded = "4k3/P7/8/8/8/8/7p/4K3 w - - 4 30";
    BoardLogic board = FromFen(loaded);
    for (const char* san : {"a8=Q+", "Kd7", "Qb7+"}) board.MakeMove(PGNLoader::MoveFromAlgebraic(board, san));
    // The index is that of the last move played: -1 gives the loaded position, 0 the one after
    // a8=Q+, and 1 the one after Kd7.
    EXPECT_EQ(FenUtility::CurrentFen(board.GetHistoryBoard(-1)), loaded);
    EXPECT_EQ(FenUtility::CurrentFen(board.GetHistoryBoard(0)), "Q3k3/8/8/8/8/8/7p/4K3 b - - 0 30");
    EXPECT_EQ(board.GetHistoryBoard(1).GameMoveHistory().size(), 2u);
    EXPECT_EQ(PGNCreator::CreatePGN(board), "1. a8=Q+ Kd7 2. Qb7+ ");
}

TEST(BoardLogic, RefusesMovesThatNoPieceCanMake) {
    BoardLogic board = FromFen(FenUtility::startFen);
    const std::string before = Describe(board);
    // Squares are numbered file + 8 * rank from a1 = 0. This move leaves the empty e4, and the
    // next one puts the rook from a1 on its own pawn.
    EXPECT_THROW(board.MakeMove(Move(28, 36)), std::invalid_argument);
    EXPECT_THROW(board.MakeMove(Move(0, 8)), std::invalid_argument);
    EXPECT_EQ(Describe(board), before);
}

// In lessons one side can move twice, and kings can be captured.
TEST(BoardLogic, TakesBackMovesOutOfTurnAndCapturedKings) {
    BoardLogic board = FromFen("4k3/4R3/8/8/8/8/8/8 b - - 0 1");
    const std::string before = Describe(board);
    // The rook on e7 takes the king on e8 although Black is to move, so taking it back must
    // restore the king and the side to move.
    board.MakeMove(Move(52, 60));
    EXPECT_FALSE(board.HasKing(1));
    EXPECT_TRUE(board.UnmakeMove(Move(52, 60)));
    EXPECT_EQ(Describe(board), before);
}

}  // namespace
}  // namespace braxel
