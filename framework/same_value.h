#pragma once

#include <cmath>
#include <concepts>

namespace braxel {

// Returns whether `before` and `after` are the same: by content for values, texts and protocol records, and
// by identity for shared objects. Two NaNs are the same.
template <class T>
bool IsSameValue(const T& before, const T& after) {
    if constexpr (std::floating_point<T>) {
        return before == after || (std::isnan(before) && std::isnan(after));
    } else if constexpr (std::equality_comparable<T>) {
        return before == after;
    } else {
        return before.SerializeAsString() == after.SerializeAsString();
    }
}

}  // namespace braxel
