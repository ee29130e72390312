#include "chess/rules/fen_utility.h"

#include <charconv>
#include <optional>
#include <stdexcept>
#include <vector>

#include "chess/rules/board_logic.h"
#include "chess/rules/board_representation.h"
#include "chess/rules/move_generator.h"

namespace braxel::FenUtility {

namespace {

constexpr std::string_view symbols = " kpn brq";  // by piece type

[[noreturn]] void Fail(std::string_view fen, std::string_view reason) {
    throw std::invalid_argument("Not a position: \"" + std::string(fen) + "\": " + std::string(reason));
}

std::vector<std::string_view> Fields(std::string_view fen) {
    std::vector<std::string_view> fields;
    for (std::size_t end = 0; end != std::string_view::npos; fen.remove_prefix(end + 1)) {
        end = fen.find(' ');
        fields.push_back(fen.substr(0, end));
        if (end == std::string_view::npos) break;
    }
    return fields;
}

std::array<int, 64> ReadPlacement(std::string_view fen, std::string_view placement) {
    std::array<int, 64> squares{};
    int file = 0, rank = 7;
    for (const char c : placement) {
        if (c == '/') {
            file = 0;
            if (--rank < 0) Fail(fen, "more than eight ranks");
        } else if (c >= '0' && c <= '9') {
            file += c - '0';
            if (rank * 8 + file > 64) Fail(fen, "squares past the last one");
        } else {
            const bool isWhite = c >= 'A' && c <= 'Z';
            const std::size_t type =
                c == ' ' ? std::string_view::npos : symbols.find(isWhite ? c - 'A' + 'a' : c);
            if (type == std::string_view::npos) Fail(fen, "unknown piece letter");
            if (rank * 8 + file > 63) Fail(fen, "squares past the last one");
            squares[rank * 8 + file++] = static_cast<int>(type) | (isWhite ? Piece::White : Piece::Black);
        }
    }
    return squares;
}

// Returns nothing if the field is missing, or isn't a valid count.
std::optional<int> ReadCounter(const std::vector<std::string_view>& fields, std::size_t index) {
    constexpr int most = (1 << 18) - 1;
    if (index >= fields.size()) return {};
    const std::string_view text = fields[index];
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < 0 || value > most) return {};
    return value;
}

std::string Write(const BoardLogic& board, const std::array<int, 64>& squares) {
    std::string fen = Placement(squares);
    fen += board.WhiteToMove() ? " w " : " b ";
    const auto state = board.CurrentGameState();
    if ((state & 15) == 0) fen += '-';
    for (int right = 0; right < 4; ++right) {
        if (state >> right & 1) fen += "KQkq"[right];
    }
    fen += ' ';
    if (const int epFile = state >> 4 & 15; epFile != 0) {
        fen += BoardRepresentation::fileNames[epFile - 1];
        fen += board.WhiteToMove() ? '6' : '3';
    } else {
        fen += '-';
    }
    return fen + ' ' + std::to_string(board.FiftyMoveCounter()) + ' ' +
           std::to_string(board.PlyCount() / 2 + 1);
}

}  // namespace

LoadedPositionInfo PositionFromFen(std::string_view fen) {
    const auto fields = Fields(fen);
    if (fields.size() < 2) Fail(fen, "the side to move is missing");

    LoadedPositionInfo info;
    info.squares = ReadPlacement(fen, fields[0]);
    info.whiteToMove = fields[1] == "w";
    const std::string_view rights = fields.size() > 2 ? fields[2] : "KQkq";
    const auto has = [rights](char right) { return rights.find(right) != std::string_view::npos; };
    info.whiteCastleKingside = has('K');
    info.whiteCastleQueenside = has('Q');
    info.blackCastleKingside = has('k');
    info.blackCastleQueenside = has('q');
    if (fields.size() > 3 && !fields[3].empty()) {
        // For "-" find returns npos, so that npos + 1 is 0.
        info.epFile = static_cast<int>(BoardRepresentation::fileNames.find(fields[3][0]) + 1);
    }
    info.fiftyMoveCounter = ReadCounter(fields, 4).value_or(0);
    if (const auto moveNumber = ReadCounter(fields, 5)) {
        info.plyCount = 2 * (*moveNumber - 1) + (info.whiteToMove ? 0 : 1);
    }
    return info;
}

std::string Placement(const std::array<int, 64>& squares) {
    std::string fen;
    for (int rank = 7; rank >= 0; --rank) {
        int empty = 0;
        const auto flush = [&] {
            if (empty > 0) fen += static_cast<char>('0' + empty);
            empty = 0;
        };
        for (int file = 0; file < 8; ++file) {
            const int code = squares[rank * 8 + file];
            if (code == Piece::None) {
                ++empty;
                continue;
            }
            flush();
            const char symbol = symbols[Piece::PieceType(code)];
            fen += Piece::IsColour(code, Piece::White) ? static_cast<char>(symbol - 'a' + 'A') : symbol;
        }
        flush();
        if (rank > 0) fen += '/';
    }
    return fen;
}

std::string CurrentFen(const BoardLogic& board) {
    return Write(board, board.Square());
}

std::string PuzzleFen(const BoardLogic& board, const std::map<int, int>& existingSquares) {
    constexpr int whiteKing = Piece::White | Piece::King;
    for (const auto& [square, code] : existingSquares) {
        if (code == whiteKing) return CurrentFen(board);
    }
    std::array<bool, 64> taken{};
    for (const auto& [square, code] : existingSquares) taken[square] = true;
    for (const Move move : MoveGenerator::GetRulePosition(board, board.ColorToMove())) {
        taken[move.TargetSquare()] = true;
    }
    for (int square = 0; square < 64; ++square) {
        if (taken[square]) continue;
        auto squares = board.Square();
        squares[square] = whiteKing;
        return Write(board, squares);
    }
    return {};
}

}  // namespace braxel::FenUtility
