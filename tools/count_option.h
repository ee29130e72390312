#pragma once

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>
#include <string>

// The value of an option that takes a count.
inline int CountOption(const std::string& option, const std::string& text, int least = 0) {
    int count = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, count);
    if (error != std::errc() || rest != end || count < least) {
        throw std::invalid_argument(
            fmt::format("{} takes a whole number from {} on, not \"{}\"", option, least, text));
    }
    return count;
}
