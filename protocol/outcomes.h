#pragma once

#include "protocol/constant.pb.h"

namespace protodata {

enum class Winner { None, White, Black };

// Returns who has won a game that ended in this way; None after a draw, and while the game is running.
constexpr Winner WinnerOf(OutcomeType outcome) {
    switch (outcome) {
        case WHITE_CHECKMATE:
        case BLACK_RESIGNATION:
        case BLACK_TIME_OUT:
            return Winner::White;
        case BLCAK_CHECKMATE:
        case WHITE_RESIGNATION:
        case WHITE_TIME_OUT:
            return Winner::Black;
        default:
            return Winner::None;
    }
}

constexpr bool IsCheckmate(OutcomeType outcome) {
    return outcome == WHITE_CHECKMATE || outcome == BLCAK_CHECKMATE;
}

constexpr bool IsLostOnTime(OutcomeType outcome) {
    return outcome == WHITE_TIME_OUT || outcome == BLACK_TIME_OUT;
}

}  // namespace protodata
