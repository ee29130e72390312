#pragma once

#include "protocol/items.h"

namespace protodata {

// Whether this phase is unlocked without shards, as the first visits to the collection do. The shards that it
// takes are given with it.
constexpr bool IsFreePhase(int skin, int phase) {
    return skin == kFirstHand || (skin == kFirstWhitePieces && phase == 2);
}

}  // namespace protodata
