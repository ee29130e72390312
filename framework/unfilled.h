#pragma once

#include <utility>

#include "engine/core/log.h"

namespace braxel {

// What stands in a step that another layer is to fill in: it does nothing, and says so once.
inline auto Unfilled(const char* step) {
    return [step, said = false](const auto&...) mutable {
        if (!std::exchange(said, true)) engine::log::Info("nobody has filled in the step \"{}\"", step);
    };
}

}  // namespace braxel
