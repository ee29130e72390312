#pragma once

#include <cmath>
#include <concepts>

namespace braxel {

// Whether storing `after` over `before` changes anything: content for values, texts and protocol records,
// identity for shared objects. A NaN is the same as a NaN.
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
