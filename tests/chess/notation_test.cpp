/*
 * Checks the translations between boards or moves and their text forms: FEN, SAN, coordinate text
 * and movetext. Where a form is both written and read, the tests go through both directions, so
 * that the writer and the reader have to agree. The others fix how imperfect input is treated. A
 * malformed FEN throws and leaves the board alone, an unreadable move gives an invalid move, and
 * movetext is read up to the first move that can't be played.
 */
#include <gtest/gtest.h>

#include "chess/rules/board_representation.h"
#include "chess/rules/fen_utility.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "tests/chess/boards.h"

namespace braxel {
namespace {

TEST(Fen, WritesWhatItReads) {
    for (const std::string_view fen : {
             FenUtility::startFen,
             std::string_view("8/8/8/8/8/8/8/K6k b - - 12 40"),
             std::string_view("r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w Kq - 3 17"),
         }) {
        EXPECT_EQ(FenUtility::CurrentFen(FromFen(fen)), fen);
    }
    // The en passant square is written after every double step, even though no black pawn could
    // capture on e3.
    EXPECT_EQ(FenUtility::CurrentFen(FromPGN("1. e4")),
              "rnbqkbnr/pppppppp/8/8/4P3/8/PPPP1PPP/RNBQKBNR b KQkq e3 0 1");
}

TEST(Fen, FillsInMissingAndUnreadableFields) {
    // A missing castling field grants all four rights, although there are no rooks here, whereas
    // "-" in the next case grants none.
    EXPECT_EQ(FenUtility::CurrentFen(FromFen("k7/8/8/8/8/8/8/K7 w")), "k7/8/8/8/8/8/8/K7 w KQkq - 0 1");
    // A side other than "w" counts as Black. The unreadable en passant square is dropped, the
    // negative half-move clock becomes 0, and the move number falls back to 1.
    EXPECT_EQ(FenUtility::CurrentFen(FromFen("k7/8/8/8/8/8/8/K7 x - z9 -4 two")),
              "k7/8/8/8/8/8/8/K7 b - - 0 1");
}

TEST(Fen, RefusesMalformedTextAndKeepsTheBoard) {
    BoardLogic board = FromPGN("1. e4 e5");
    const std::string before = FenUtility::CurrentFen(board);
    // Besides wrong counts of ranks, files and fields and an unknown letter, the list has too many
    // pieces of a kind: nine black pawns, and ten white queens where one queen and eight
    // promotions allow nine.
    for (const char* fen : {
             "",
             "8/8/8/8/8/8/8/8",
             "8/8/8/8/8/8/8/8/8 w - - 0 1",
             "9/8/8/8/8/8/8/8 w - - 0 1",
             "rnbqkbnrr/8/8/8/8/8/8/8 w - - 0 1",
             "4k3/8/8/8/8/8/8/3XK3 w - - 0 1",
             "4k3/pppppppp/p7/8/8/8/8/4K3 w - - 0 1",
             "4k3/8/8/8/8/QQ6/QQQQQQQQ/4K3 w - - 0 1",
         }) {
        EXPECT_THROW(board.LoadPosition(fen), std::invalid_argument) << fen;
        EXPECT_EQ(FenUtility::CurrentFen(board), before) << fen;
    }
}

TEST(Fen, AddsAWhiteKingOutOfReachToAPuzzleWithoutOne) {
    // The puzzle uses the squares a1, b1 and a4, so c1 is the first one for the king.
    const BoardLogic board = FromFen("8/8/8/8/p7/8/8/8 b - - 0 1");
    // The map goes from square to piece, with 0 for an empty square. Empty squares of the puzzle
    // are taken too, which is why the king can't stand on a1 or b1. 24 is a4 and 18 the black pawn
    // on it.
    EXPECT_EQ(FenUtility::PuzzleFen(board, {{0, 0}, {1, 0}, {24, 18}}), "8/8/8/8/p7/8/8/2K5 b - - 0 1");
    std::map<int, int> allSquares;
    for (int square = 0; square < 64; ++square) allSquares[square] = board.Square()[square];
    // With all 64 squares in the puzzle, no place is left for the king.
    EXPECT_EQ(FenUtility::PuzzleFen(board, allSquares), "");
    // The map decides whether a king is needed: it now has one on h1, so the FEN of the board
    // comes back unchanged, although that board has no king.
    allSquares[7] = Piece::White | Piece::King;
    EXPECT_EQ(FenUtility::PuzzleFen(board, allSquares), FenUtility::CurrentFen(board));
}

TEST(San, NamesMovesAndReadsThemBack) {
    const struct {
        std::string_view fen;
        std::string_view move;
        std::string_view san;
    } cases[] = {
        {FenUtility::startFen, "e2e4", "e4"},
        {FenUtility::startFen, "g1f3", "Nf3"},
        {"4k3/8/8/3p4/4P3/8/8/4K3 w - - 0 1", "e4d5", "exd5"},
        {"4k3/8/8/3pP3/8/8/8/4K3 w - d6 0 1", "e5d6", "exd6"},
        {"3n2k1/4P3/8/8/8/8/8/4K3 w - - 0 1", "e7d8", "exd8=Q+"},
        {"4k3/8/8/8/8/8/8/1N2KN2 w - - 0 1", "b1d2", "Nbd2"},
        {"4k3/8/8/R7/8/8/8/R3K3 w - - 0 1", "a1a3", "R1a3"},
        {"7k/8/8/8/8/Q7/8/Q1Q1K3 w - - 0 1", "a1b2", "Qa1b2+"},
        {"7k/8/8/8/8/Q7/1p6/Q1Q1K3 w - - 0 1", "c1b2", "Qcxb2+"},
        {"5k2/8/8/8/8/8/8/4K2R w K - 0 1", "e1g1", "O-O"},
        {"3k4/8/8/8/8/8/8/R3K3 w Q - 0 1", "e1c1", "O-O-O"},
        {"rnbqkbnr/pppp1ppp/8/4p3/6P1/5P2/PPPPP2P/RNBQKBNR b KQkq g3 0 2", "d8h4", "Qh4#"},
    };
    for (const auto& [fen, text, san] : cases) {
        const BoardLogic board = FromFen(fen);
        const Move move = BoardRepresentation::MoveFromAlgebraicString(board, text);
        // The origin is written only as far as needed. For b1d2 the file is enough, and for a1a3
        // the rank, since both rooks are on the a-file. For a1b2 the queen on a3 shares the file
        // and the one on c1 the rank, so both are written.
        EXPECT_EQ(PGNCreator::NotationFromMove(board, move), san);
        EXPECT_EQ(PGNLoader::MoveFromAlgebraic(board, san), move) << san;
    }
}

TEST(San, ReadsLooseTextButNoNonsense) {
    const struct {
        std::string_view fen;
        std::string_view san;
        std::string_view move;
    } cases[] = {
        {FenUtility::startFen, "Nxf3+", "g1f3"},
        {FenUtility::startFen, "Ng1-f3", "g1f3"},
        {"4k3/8/8/8/8/8/8/4K2R w K - 0 1", "OO", "e1g1"},
        {"4k3/8/8/8/8/8/8/4K2R w K - 0 1", "0-0", "a1a1"},
        {"3nr1k1/4P3/8/8/8/8/8/4K3 w - - 0 1", "e8=Q", "a1a1"},
        {"3n2k1/4P3/8/8/8/8/8/4K3 w - - 0 1", "exd8=", "a1a1"},
        {FenUtility::startFen, "", "a1a1"},
        {FenUtility::startFen, "N", "a1a1"},
        {FenUtility::startFen, "f3N", "a1a1"},
        {FenUtility::startFen, "e", "a1a1"},
        {FenUtility::startFen, "=", "a1a1"},
        {FenUtility::startFen, "e5", "a1a1"},
    };
    for (const auto& [fen, san, move] : cases) {
        // Here a1a1, from square 0 to itself, means that no move was found. A superfluous "x" or
        // "+" and a full origin square are accepted, but castling with zeros or a promotion
        // without its piece isn't.
        EXPECT_EQ(PGNLoader::MoveFromAlgebraic(FromFen(fen), san).Algebraic(), move) << san;
    }
}

TEST(CoordinateText, FindsTheLegalMoveOrPointsAtTheSquares) {
    const BoardLogic board = FromFen("4k3/P7/8/8/8/8/8/4K3 w - - 0 1");
    const auto read = [&](std::string_view text) {
        return BoardRepresentation::MoveFromAlgebraicString(board, text);
    };
    EXPECT_EQ(read("a7a8").MoveFlag(), Move::Flag::PromoteToQueen);
    EXPECT_EQ(read("a7a8n").MoveFlag(), Move::Flag::PromoteToKnight);
    EXPECT_EQ(read("a7a8r").MoveFlag(), Move::Flag::PromoteToRook);
    // An unknown promotion letter counts as a queen, just like a missing one.
    EXPECT_EQ(read("a7a8x").MoveFlag(), Move::Flag::PromoteToQueen);
    // No piece stands on b1, but both squares are readable, so they still come back as a plain
    // move: b1 is 1 and c3 is 2 + 2 * 8 = 18.
    EXPECT_EQ(read("b1c3"), Move(1, 18));
    for (const char* text : {"", "a7", "a7a", "i7a8", "a7a9", "A7a8"})
        EXPECT_TRUE(read(text).IsInvalid()) << text;
}

TEST(Movetext, ReadsUpToTheFirstIllegalMove) {
    const struct {
        std::string_view movetext;
        std::string_view written;
    } cases[] = {
        {"", ""},
        {"1. e4 e5 1-0", "1. e4 e5 "},
        {"1. e4\ne5  2. Nf3 *", "1. e4 e5 2. Nf3 "},
        {"1. e4 e5 2. Nf5 Nc6", "1. e4 e5 "},
        {"1.e4 e5", ""},
    };
    for (const auto& [movetext, written] : cases) {
        // Results and line breaks are not kept, and a space follows each move. After the illegal
        // Nf5 the reader stops, so Nc6 is lost as well. In the last case the number sticks to the
        // move, and nothing is read.
        EXPECT_EQ(PGNCreator::CreatePGN(FromPGN(movetext)), written) << movetext;
    }
    // The second argument limits the single moves, not the numbered pairs, so 2 ends after e7e5.
    EXPECT_EQ(Text(PGNLoader::MovesFromPGN("1. e4 e5 2. Nf3", 2)), "e2e4 e7e5");
}

TEST(Movetext, ShowsPiecesAsGlyphs) {
    EXPECT_EQ(PGNCreator::UpdateEmoji("Nxe5", Piece::White), "<sprite=7>xe5");
    EXPECT_EQ(PGNCreator::UpdateEmoji("O-O BNKQR", Piece::Black),
              "O-O <sprite=0><sprite=1><sprite=2><sprite=3><sprite=5>");
}

}  // namespace
}  // namespace braxel
