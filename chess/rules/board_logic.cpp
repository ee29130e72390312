#include "chess/rules/board_logic.h"

#include <algorithm>
#include <stdexcept>

#include "chess/rules/board_representation.h"
#include "chess/rules/fen_utility.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"

namespace braxel {

namespace {

constexpr std::uint32_t whiteCastleMask = 0b0011;
constexpr std::uint32_t blackCastleMask = 0b1100;

// Returns the castling rights that end when a piece leaves this square or lands on it.
constexpr std::uint32_t RightsOfCorner(int square) {
    switch (square) {
        case BoardRepresentation::h1:
            return 0b0001;
        case BoardRepresentation::a1:
            return 0b0010;
        case BoardRepresentation::h8:
            return 0b0100;
        case BoardRepresentation::a8:
            return 0b1000;
        default:
            return 0;
    }
}

constexpr int CapturedType(std::uint32_t state) {
    return state >> 8 & 15;
}

// The maximum number of pieces of a kind that a game can lead to.
constexpr int Capacity(int pieceType) {
    switch (pieceType) {
        case Piece::Pawn:
            return 8;
        case Piece::Queen:
            return 9;
        default:
            return 10;
    }
}

}  // namespace

void BoardLogic::LoadStartPosition() {
    LoadPosition(FenUtility::startFen);
}

void BoardLogic::LoadPosition(std::string_view fen) {
    const auto info = FenUtility::PositionFromFen(fen);
    BoardLogic loaded;
    for (int square = 0; square < 64; ++square) {
        const int code = info.squares[square];
        if (code == Piece::None) continue;
        loaded.square_[square] = code;
        if (Piece::PieceType(code) == Piece::King) {
            loaded.kingSquare_[Piece::ColourIndex(Piece::Colour(code))] = square;
            continue;
        }
        PieceList& list = loaded.ListOf(code);
        if (list.Count() == Capacity(Piece::PieceType(code))) {
            throw std::invalid_argument("More pieces of one kind than a game can have: " + std::string(fen));
        }
        list.AddPieceAtSquare(square);
    }
    loaded.colorToMove_ = info.whiteToMove ? Piece::White : Piece::Black;
    loaded.plyCount_ = info.plyCount;
    loaded.fiftyMoveCounter_ = info.fiftyMoveCounter;
    loaded.gameStateHistory_ = {static_cast<std::uint32_t>(
        info.whiteCastleKingside | info.whiteCastleQueenside << 1 | info.blackCastleKingside << 2 |
        info.blackCastleQueenside << 3 | info.epFile << 4)};
    *this = std::move(loaded);
}

void BoardLogic::LoadPositionFromPGN(std::string_view movetext) {
    LoadStartPosition();
    for (const std::string& san : PGNLoader::SplitMovetext(movetext)) {
        const Move move = PGNLoader::MoveFromAlgebraic(*this, san);
        if (move.IsInvalid()) return;
        MakeMove(move);
    }
}

void BoardLogic::MakeMove(Move move) {
    const int start = move.StartSquare(), target = move.TargetSquare();
    const int moved = square_[start], captured = square_[target];
    // In lessons pieces may move out of turn, so the piece tells which side moves.
    const int mover = Piece::Colour(moved);
    if (moved == Piece::None || Piece::Colour(captured) == mover) {
        throw std::invalid_argument("No such move on this board: " + move.Name());
    }

    const std::uint32_t oldState = CurrentGameState();
    std::uint32_t rights = oldState & (whiteCastleMask | blackCastleMask);
    std::uint32_t state = Piece::PieceType(captured) << 8;

    if (Piece::PieceType(captured) == Piece::King) {
        kingSquare_[Piece::ColourIndex(Piece::Colour(captured))] = 0;
    } else if (captured != Piece::None) {
        ListOf(captured).RemovePieceAtSquare(target);
    }
    if (Piece::PieceType(moved) == Piece::King) {
        kingSquare_[Piece::ColourIndex(mover)] = target;
        rights &= mover == Piece::White ? blackCastleMask : whiteCastleMask;
    } else {
        ListOf(moved).MovePiece(start, target);
    }
    square_[start] = Piece::None;
    square_[target] = moved;

    switch (move.MoveFlag()) {
        case Move::Flag::None:
            break;
        case Move::Flag::PawnTwoForward:
            state |= (BoardRepresentation::FileIndex(start) + 1) << 4;
            break;
        case Move::Flag::Castling:
            MoveCastlingRook(move.CastlingRookFromSquare(), move.CastlingRookToSquare());
            break;
        case Move::Flag::EnPassantCapture: {
            const int square = move.GetCaptureCoord(mover).SquareIndex();
            ListOf(square_[square]).RemovePieceAtSquare(square);
            square_[square] = Piece::None;
            state |= Piece::Pawn << 8;
            break;
        }
        default:
            square_[target] = move.PromotionPieceType() | mover;
            ListOf(moved).RemovePieceAtSquare(target);
            ListOf(square_[target]).AddPieceAtSquare(target);
    }

    if (rights != 0) rights &= ~(RightsOfCorner(start) | RightsOfCorner(target));
    gameStateHistory_.push_back(state | rights | static_cast<std::uint32_t>(fiftyMoveCounter_) << 14);
    gameMoveHistory_.push_back(move);
    colorToMove_ = OpponentColor();
    ++plyCount_;
    const bool resets = Piece::PieceType(moved) == Piece::Pawn || captured != Piece::None;
    fiftyMoveCounter_ = resets ? 0 : fiftyMoveCounter_ + 1;
}

bool BoardLogic::UnmakeMove(Move move) {
    if (gameMoveHistory_.empty() || !(gameMoveHistory_.back() == move)) return false;

    const int start = move.StartSquare(), target = move.TargetSquare();
    const std::uint32_t state = CurrentGameState();
    const int mover = Piece::Colour(square_[target]);
    const int capturedType = CapturedType(state);
    const int captured = capturedType == Piece::None ? Piece::None : capturedType | Piece::OtherColour(mover);

    if (move.IsPromotion()) {
        ListOf(square_[target]).RemovePieceAtSquare(target);
        square_[target] = Piece::Pawn | mover;
        ListOf(square_[target]).AddPieceAtSquare(target);
    }
    if (Piece::PieceType(square_[target]) == Piece::King) {
        kingSquare_[Piece::ColourIndex(mover)] = start;
    } else {
        ListOf(square_[target]).MovePiece(target, start);
    }
    square_[start] = square_[target];
    square_[target] = Piece::None;

    if (move.IsCastling()) {
        MoveCastlingRook(move.CastlingRookToSquare(), move.CastlingRookFromSquare());
    } else if (captured != Piece::None) {
        const int square = move.GetCaptureCoord(mover).SquareIndex();
        square_[square] = captured;
        if (capturedType == Piece::King) {
            kingSquare_[Piece::ColourIndex(Piece::Colour(captured))] = square;
        } else {
            ListOf(captured).AddPieceAtSquare(square);
        }
    }

    gameMoveHistory_.pop_back();
    gameStateHistory_.pop_back();
    colorToMove_ = OpponentColor();
    --plyCount_;
    fiftyMoveCounter_ = static_cast<int>(state >> 14);
    return true;
}

void BoardLogic::MoveCastlingRook(int from, int to) {
    ListOf(square_[from]).MovePiece(from, to);
    std::swap(square_[from], square_[to]);
}

int BoardLogic::PieceCount() const {
    return static_cast<int>(std::ranges::count_if(square_, [](int code) { return code != Piece::None; }));
}

bool BoardLogic::LastHasCapture() const {
    return CapturedType(CurrentGameState()) != Piece::None &&
           LastMove().MoveFlag() != Move::Flag::EnPassantCapture;
}

bool BoardLogic::LastHasCaptureNotPawn() const {
    return LastHasCapture() && CapturedType(CurrentGameState()) != Piece::Pawn;
}

BoardLogic BoardLogic::GetHistoryBoard(int index) const {
    BoardLogic board = *this;
    while (static_cast<int>(board.gameMoveHistory_.size()) > index + 1) board.UnmakeMove(board.LastMove());
    return board;
}

std::vector<int> BoardLogic::GetCapuredList(int colour) const {
    std::vector<int> captured;
    const std::size_t first = colour == FirstColor() ? 1 : 2;
    for (std::size_t i = first; i < gameStateHistory_.size(); i += 2) {
        const int type = CapturedType(gameStateHistory_[i]);
        if (type != Piece::None) captured.push_back(type | Piece::OtherColour(colour));
    }
    return captured;
}

int BoardLogic::GetAllCapturedCount() const {
    return static_cast<int>(std::ranges::count_if(
        gameStateHistory_, [](std::uint32_t state) { return CapturedType(state) != Piece::None; }));
}

std::vector<std::string> BoardLogic::GetMoveNotations() const {
    return PGNCreator::NotationsFromBoard(*this);
}

std::vector<Move> BoardLogic::GetMovesForPiece(int square) const {
    auto moves = MoveGenerator().GenerateMoves(*this, square, Piece::Colour(square_[square]));
    std::ranges::stable_sort(moves, {},
                             [](Move move) { return move.StartCoord().GetMDistance(move.TargetCoord()); });
    return moves;
}

std::vector<Move> BoardLogic::GetAllPossibleMoves(int square) const {
    auto moves = GetMovesForPiece(square);
    const auto legalEnd = moves.size();
    for (const int target :
         MoveGenerator::GetMovablePosition(*this, square, Piece::Colour(square_[square]))) {
        const auto isTarget = [target](Move move) { return move.TargetSquare() == target; };
        if (std::any_of(moves.begin(), moves.begin() + legalEnd, isTarget)) continue;
        moves.emplace_back(square, target).NotMoveable = true;
    }
    return moves;
}

std::vector<Move> BoardLogic::GetRuleMoves(int square) const {
    return MoveGenerator::GetRulePosition(*this, square, Piece::Colour(square_[square]));
}

}  // namespace braxel
