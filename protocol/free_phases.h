#pragma once

#include "protocol/items.h"

namespace protodata {

// Phases that the first visits to the collection unlock without shards. Each brings those that it takes.
constexpr bool IsFreePhase(int skin, int phase) {
    return skin == kFirstHand || (skin == kFirstWhitePieces && phase == 2);
}

}  // namespace protodata
