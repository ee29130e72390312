#include "engine/text/format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/text/unicode.h"

namespace engine {
namespace {

template <class Number>
std::string Shortest(Number number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
    if (number == 0) return "0";
    std::array<char, 400> text{};
    const auto [end, error] =
        std::to_chars(text.data(), text.data() + text.size(), number, std::chars_format::fixed);
    return {text.data(), end};
}

// Rounds halves away from zero, as players expect: 0.125 becomes 0.13.
std::string Fixed(double number, int decimals) {
    const double factor = std::pow(10., decimals);
    const double scaled = number * factor;
    if (std::isfinite(scaled) && std::abs(scaled) < 1e15) number = std::round(scaled) / factor;
    std::array<char, 400> text{};
    const auto [end, error] = std::to_chars(text.data(), text.data() + text.size(), number == 0 ? 0. : number,
                                            std::chars_format::fixed, decimals);
    return {text.data(), end};
}

void GroupThousands(std::string& text) {
    const std::size_t start = text.starts_with('-') ? 1 : 0;
    std::size_t end = std::min(text.find('.'), text.size());
    while (end > start + 3) {
        end -= 3;
        text.insert(end, 1, ',');
    }
}

}  // namespace

std::string ToText(float number) {
    return Shortest(number);
}
std::string ToText(double number) {
    return Shortest(number);
}

std::int64_t RoundHalfToEven(double value) {
    return std::llrint(value);
}

std::string FormatValue::As(std::string_view pattern) const {
    if (pattern.empty() || !isNumber_ || !std::isfinite(number_)) return text_;
    if (pattern.front() == 'N' || pattern.front() == 'F') {
        int decimals = 2;
        std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), decimals);
        std::string text = Fixed(number_, decimals);
        if (pattern.front() == 'N') GroupThousands(text);
        return text;
    }
    // "0" stands for a digit that is always shown, "#" for an optional one.
    const std::size_t point = std::min(pattern.find('.'), pattern.size());
    const std::string_view whole = pattern.substr(0, point);
    const std::string_view decimals = pattern.substr(std::min(point + 1, pattern.size()));
    std::string text = Fixed(number_, static_cast<int>(decimals.size()));
    const std::size_t needed = decimals.find_last_of('0') + 1;  // npos + 1 is 0
    for (std::size_t extra = decimals.size() - needed; extra > 0 && text.back() == '0'; --extra)
        text.pop_back();
    if (text.back() == '.') text.pop_back();
    const bool isNegative = text.starts_with('-');
    if (isNegative) text.erase(0, 1);
    const std::size_t digits = std::min(text.find('.'), text.size());
    const auto least = static_cast<std::size_t>(std::count(whole.begin(), whole.end(), '0'));
    if (digits < least) text.insert(0, least - digits, '0');
    if (whole.find(',') != whole.npos) GroupThousands(text);
    return isNegative ? "-" + text : text;
}

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values) {
    constexpr const char *kLeftToRight = "\u200e", *kIsolate = "\u2068", *kEndIsolate = "\u2069";
    std::string text;
    bool isMixed = false;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        if (c != '{') {
            text += c;
            continue;
        }
        const std::size_t end = pattern.find('}', i);
        std::size_t number = 0;
        const std::string_view hole = pattern.substr(i + 1, end == pattern.npos ? end : end - i - 1);
        const auto [rest, error] = std::from_chars(hole.data(), hole.data() + hole.size(), number);
        const std::string_view format(rest, static_cast<std::size_t>(hole.data() + hole.size() - rest));
        if (end == pattern.npos || error != std::errc() || number >= values.size() ||
            (!format.empty() && format.front() != ':')) {
            throw std::invalid_argument("no value for \"{" + std::string(hole) + "}\" in \"" +
                                        std::string(pattern) + "\"");
        }
        const std::string value = (values.begin() + number)->As(format.empty() ? format : format.substr(1));
        const bool isAlone = i == 0 && end + 1 == pattern.size();
        if (!isAlone && HasRightToLeft(value)) {
            text += kIsolate + value + kEndIsolate;
            isMixed = true;
        } else {
            text += value;
        }
        i = end;
    }
    return isMixed ? kLeftToRight + text : text;
}

}  // namespace engine
