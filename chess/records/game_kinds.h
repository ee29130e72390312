#pragma once

#include "protocol/constant.pb.h"

namespace braxel {

// Rapid and Blitz: rated games against strangers, with clocks that run at once.
constexpr bool IsLive(protodata::GameType type) {
    return type == protodata::SLOW || type == protodata::FAST;
}

}  // namespace braxel
