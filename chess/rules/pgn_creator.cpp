#include "chess/rules/pgn_creator.h"

#include "chess/rules/board_logic.h"
#include "chess/rules/board_representation.h"
#include "chess/rules/move_generator.h"

namespace braxel::PGNCreator {

namespace {

constexpr std::string_view symbols = " K N BRQ";  // by piece type

char FileName(int square) {
    return BoardRepresentation::fileNames[BoardRepresentation::FileIndex(square)];
}
char RankName(int square) {
    return BoardRepresentation::rankNames[BoardRepresentation::RankIndex(square)];
}

// Returns the file or rank that distinguishes the piece from others of its type that could move to the same
// square.
std::string Disambiguation(const BoardLogic& board, Move move) {
    const int start = move.StartSquare();
    bool otherFile = false, sameFile = false;
    for (const Move other : MoveGenerator().GenerateMoves(board)) {
        const int otherStart = other.StartSquare();
        if (otherStart == start || other.TargetSquare() != move.TargetSquare() ||
            board.Square()[otherStart] != board.Square()[start]) {
            continue;
        }
        (FileName(otherStart) == FileName(start) ? sameFile : otherFile) = true;
    }
    std::string text;
    if (otherFile) text += FileName(start);
    if (sameFile) text += RankName(start);
    return text;
}

// Plays the moves on a board and collects their notations.
std::vector<std::string> Notations(BoardLogic board, std::span<const Move> moves) {
    std::vector<std::string> notations;
    for (const Move move : moves) {
        notations.push_back(NotationFromMove(board, move));
        board.MakeMove(move);
    }
    return notations;
}

std::string Movetext(const std::vector<std::string>& notations) {
    std::string text;
    for (std::size_t i = 0; i < notations.size(); ++i) {
        if (i % 2 == 0) text += std::to_string(i / 2 + 1) + ". ";
        text += notations[i] + ' ';
    }
    return text;
}

}  // namespace

std::string NotationFromMove(const BoardLogic& board, Move move) {
    const int start = move.StartSquare(), target = move.TargetSquare();
    if (move.IsCastling()) return target > start ? "O-O" : "O-O-O";

    std::string text;
    const int type = Piece::PieceType(board.Square()[start]);
    if (type != Piece::Pawn) text += symbols[type];
    if (type != Piece::Pawn && type != Piece::King) text += Disambiguation(board, move);
    if (board.Square()[target] != Piece::None || move.MoveFlag() == Move::Flag::EnPassantCapture) {
        if (type == Piece::Pawn) text += FileName(start);
        text += 'x';
    }
    text += BoardRepresentation::SquareNameFromIndex(target);
    if (move.IsPromotion()) {
        text += '=';
        text += symbols[move.PromotionPieceType()];
    }

    BoardLogic after = board;
    after.MakeMove(move);
    MoveGenerator replies;
    const bool isMate = replies.GenerateMoves(after).empty();
    if (replies.InCheck()) text += isMate ? '#' : '+';
    return text;
}

std::string NotationFromMove(std::string_view fen, Move move) {
    BoardLogic board;
    board.LoadPosition(fen);
    return NotationFromMove(board, move);
}

std::vector<std::string> NotationsFromBoard(const BoardLogic& board) {
    return Notations(board.GetHistoryBoard(-1), board.GameMoveHistory());
}

std::string CreatePGN(const BoardLogic& board) {
    return Movetext(NotationsFromBoard(board));
}

std::string CreatePGN(std::span<const Move> moves) {
    BoardLogic board;
    board.LoadStartPosition();
    return Movetext(Notations(std::move(board), moves));
}

std::string UpdateEmoji(std::string_view text, int colour) {
    // The sheet holds the black glyphs first, then the white ones, six of each.
    constexpr std::string_view glyphs = "BNKQ R";
    const std::size_t firstGlyph = colour == Piece::White ? 6 : 0;
    std::string result;
    for (const char c : text) {
        const std::size_t glyph = c == ' ' ? std::string_view::npos : glyphs.find(c);
        if (glyph == std::string_view::npos) {
            result += c;
        } else {
            result += "<sprite=" + std::to_string(firstGlyph + glyph) + ">";
        }
    }
    return result;
}

}  // namespace braxel::PGNCreator
