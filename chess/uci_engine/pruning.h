// How much of the tree the search leaves out, and at what risk. Margins are in hundredths of a pawn; each
// rule holds up to a depth beyond which it would overlook too much. Change them by matches only.
#pragma once

namespace uci_engine::pruning {

// Near the root nothing is taken for granted: a short mate may rest on zugzwang.
constexpr int surePlies = 3;

// So far below the window that only a capture could help: look at captures alone.
constexpr int razorDepth = 3;
constexpr int RazorMargin(int depth) {
    return 150 + 200 * depth * depth;
}

// So far above the window that the opponent can't make it good in time.
constexpr int futileDepth = 8;
constexpr int FutileMargin(int depth, bool improving) {
    return 75 * (depth - int(improving));
}

// When even passing keeps the score above the window, a move surely does.
constexpr int passDepth = 3;
constexpr int PassMargin(int depth) {
    return 100 - 20 * depth;
}
constexpr int DepthAfterPass(int depth, int surplus) {
    return depth - 3 - depth / 3 - (surplus / 200 < 3 ? surplus / 200 : 3);
}

// A capture that is far above the window at low depth is above it at full depth too.
constexpr int captureDepth = 5, captureMargin = 180, captureReduction = 4;

// Quiet moves that come late are rarely any good.
constexpr int QuietMoves(int depth, bool improving) {
    return (4 + depth * depth) / (improving ? 1 : 2);
}
// Moves that can't raise a bad position, that have failed before, or that lose material. `left` is the depth
// that would remain for them.
constexpr int hopelessDepth = 7;
constexpr int HopelessMargin(int left) {
    return 110 + 90 * left;
}
constexpr int failedDepth = 4;
constexpr int FailedHistory(int depth) {
    return -4500 * depth;
}
constexpr int QuietLoss(int left) {
    return -25 * left * left;
}
constexpr int losingCaptureDepth = 7;
constexpr int CaptureLoss(int depth) {
    return -100 * depth;
}

// A move that is far better than all others deserves a closer look.
constexpr int singularDepth = 7, singularStoredDepth = 3;
constexpr int SingularMargin(int depth) {
    return 2 * depth;
}
constexpr int verySingular = 25;

// Late moves are searched less deeply at first.
constexpr int reducedDepth = 3;
constexpr int historyForOnePly = 9000;
constexpr int checkBonus = 3;  // plies less reduction for a move that gives check

}  // namespace uci_engine::pruning
