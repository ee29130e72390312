#pragma once

#include <utility>

#include "engine/core/log.h"

namespace braxel {

// The default for a callback that another layer has to set: logs once that it is missing, and does nothing
// else.
inline auto Unfilled(const char* step) {
    return [step, said = false](const auto&...) mutable {
        if (!std::exchange(said, true)) engine::log::Info("nobody has filled in the step \"{}\"", step);
    };
}

}  // namespace braxel
