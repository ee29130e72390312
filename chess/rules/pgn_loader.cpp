#include "chess/rules/pgn_loader.h"

#include <algorithm>
#include <sstream>

#include "chess/rules/board_logic.h"
#include "chess/rules/board_representation.h"
#include "chess/rules/move_generator.h"

namespace braxel::PGNLoader {

namespace {

int GetPieceTypeFromSymbol(char symbol) {
    switch (symbol) {
        case 'K':
            return Piece::King;
        case 'N':
            return Piece::Knight;
        case 'B':
            return Piece::Bishop;
        case 'R':
            return Piece::Rook;
        case 'Q':
            return Piece::Queen;
        default:
            return Piece::None;
    }
}

}  // namespace

Move MoveFromAlgebraic(const BoardLogic& board, std::string_view san) {
    std::string text(san);
    std::erase_if(text, [](char c) { return c == '+' || c == '#' || c == 'x' || c == '-'; });

    const auto moves = MoveGenerator().GenerateMoves(board);
    const auto first = [&](auto matches) {
        const auto found = std::ranges::find_if(moves, matches);
        return found == moves.end() ? Move() : *found;
    };
    if (text == "OO") {
        return first([](Move move) { return move.IsCastling() && move.TargetSquare() > move.StartSquare(); });
    }
    if (text == "OOO") {
        return first([](Move move) { return move.IsCastling() && move.TargetSquare() < move.StartSquare(); });
    }

    int promotion = Piece::None;
    if (const std::size_t equals = text.find('='); equals != std::string::npos) {
        promotion = GetPieceTypeFromSymbol(text.back());
        if (promotion == Piece::None) return {};
        text.resize(equals);
    }
    // A pawn move begins with its file, which stays in the text as the start file.
    int type = Piece::Pawn;
    if (!text.empty() && BoardRepresentation::fileNames.find(text[0]) == std::string_view::npos) {
        type = GetPieceTypeFromSymbol(text[0]);
        text.erase(0, 1);
    }
    if (type == Piece::None || text.size() < 2) return {};
    const std::string target = text.substr(text.size() - 2);
    std::string origin = text.substr(0, text.size() - 2);
    if (type == Piece::Pawn && origin.empty()) origin = target[0];

    return first([&](Move move) {
        if (Piece::PieceType(board.Square()[move.StartSquare()]) != type) return false;
        if (promotion != Piece::None && move.PromotionPieceType() != promotion) return false;
        if (BoardRepresentation::SquareNameFromIndex(move.TargetSquare()) != target) return false;
        const std::string start = BoardRepresentation::SquareNameFromIndex(move.StartSquare());
        return std::ranges::all_of(origin, [&](char c) { return start.find(c) != std::string::npos; });
    });
}

std::vector<Move> MovesFromAlgebraic(std::span<const std::string> sans) {
    BoardLogic board;
    board.LoadStartPosition();
    for (const std::string& san : sans) {
        const Move move = MoveFromAlgebraic(board, san);
        if (move.IsInvalid()) break;
        board.MakeMove(move);
    }
    return board.GameMoveHistory();
}

std::vector<Move> MovesFromPGN(std::string_view movetext, int maximum) {
    auto sans = SplitMovetext(movetext);
    if (sans.size() > static_cast<std::size_t>(maximum)) sans.resize(maximum);
    return MovesFromAlgebraic(sans);
}

std::vector<std::string> SplitMovetext(std::string_view movetext) {
    std::vector<std::string> sans;
    std::istringstream words{std::string(movetext)};
    for (std::string word; words >> word;) {
        const bool isResult = word == "1-0" || word == "0-1" || word == "1/2-1/2" || word == "*";
        if (!isResult && word.find('.') == std::string::npos) sans.push_back(word);
    }
    return sans;
}

}  // namespace braxel::PGNLoader
