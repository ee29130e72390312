#pragma once

#include "protocol/items.h"

namespace protodata {

// Returns whether this phase is a gift from the tutorials about the collection, which players can unlock
// without shards. They also get the shards that the phase requires.
constexpr bool IsFreePhase(int skin, int phase) {
    return skin == kFirstHand || (skin == kFirstWhitePieces && phase == 2);
}

}  // namespace protodata
