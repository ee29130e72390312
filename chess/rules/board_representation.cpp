#include "chess/rules/board_representation.h"

#include "chess/rules/board_logic.h"
#include "chess/rules/move_generator.h"

namespace braxel::BoardRepresentation {

std::string SquareNameFromIndex(int square) {
    return {fileNames[FileIndex(square)], rankNames[RankIndex(square)]};
}

Move MoveFromAlgebraicString(const BoardLogic& board, std::string_view text) {
    if (text.size() < 4) return {};
    const std::size_t startFile = fileNames.find(text[0]), startRank = rankNames.find(text[1]);
    const std::size_t targetFile = fileNames.find(text[2]), targetRank = rankNames.find(text[3]);
    for (const std::size_t index : {startFile, startRank, targetFile, targetRank}) {
        if (index == std::string_view::npos) return {};
    }

    // The text may name a promotion piece. Without one the queen is chosen, since it comes first among the
    // moves.
    const auto isWanted = [letter = text.size() > 4 ? text[4] : 'q'](Move move) {
        switch (letter) {
            case 'n':
                return move.PromotionPieceType() == Piece::Knight;
            case 'b':
                return move.PromotionPieceType() == Piece::Bishop;
            case 'r':
                return move.PromotionPieceType() == Piece::Rook;
            default:
                return true;
        }
    };
    const Move bare(static_cast<int>(startFile + startRank * 8),
                    static_cast<int>(targetFile + targetRank * 8));
    for (const Move move : MoveGenerator().GenerateMoves(board)) {
        if (move.StartSquare() == bare.StartSquare() && move.TargetSquare() == bare.TargetSquare() &&
            isWanted(move)) {
            return move;
        }
    }
    return bare;
}

}  // namespace braxel::BoardRepresentation
