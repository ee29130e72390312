#pragma once

#include "protocol/items.h"

namespace protodata {

// Returns whether this phase is unlocked for free, as on the first visits to the collection. The player also
// gets the shards that it requires.
constexpr bool IsFreePhase(int skin, int phase) {
    return skin == kFirstHand || (skin == kFirstWhitePieces && phase == 2);
}

}  // namespace protodata
