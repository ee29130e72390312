#pragma once

#include <utility>

#include "engine/core/log.h"

namespace braxel {

// The default for a callback that another layer has to set: logs once that it is missing, and does nothing
// else.
inline auto Unfilled(const char* name) {
    return [name, said = false](const auto&...) mutable {
        if (!std::exchange(said, true)) engine::log::Info("the callback \"{}\" is not set", name);
    };
}

}  // namespace braxel
