#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <type_traits>

namespace engine {

// Returns nothing unless the whole text is a number that fits the type. The base only applies to integers.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text, int base = 10) {
    const char* end = text.data() + text.size();
    Number number{};
    std::from_chars_result result{};
    if constexpr (std::is_floating_point_v<Number>) {
        result = std::from_chars(text.data(), end, number);
    } else {
        result = std::from_chars(text.data(), end, number, base);
    }
    return result.ec == std::errc() && result.ptr == end ? std::optional(number) : std::nullopt;
}

}  // namespace engine
