#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

// These functions don't depend on the locale. Floats have the shortest form that can be parsed back to the
// same value: 1203.5, 12.
std::string ToText(std::integral auto number) {
    return std::to_string(number);
}
std::string ToText(float number);
std::string ToText(double number);

// A value that is inserted into a text.
class FormatValue {
public:
    FormatValue(std::string_view text) : text_(text) {}
    FormatValue(const std::string& text) : text_(text) {}
    FormatValue(const char* text) : text_(text) {}
    FormatValue(std::integral auto number)
        : text_(ToText(number)), number_(static_cast<double>(number)), isNumber_(true) {}
    FormatValue(std::floating_point auto number)
        : text_(ToText(number)), number_(static_cast<double>(number)), isNumber_(true) {}

    std::string As(std::string_view pattern) const;

private:
    std::string text_;
    double number_ = 0;
    bool isNumber_ = false;
};

std::string FormatValues(std::string_view pattern, std::initializer_list<FormatValue> values);

// Format("{0} · {1:00}", name, seconds). Patterns: "00" pads with zeros, "0.0#" sets decimals, "N0" groups
// thousands. Values are inserted in one pass, so "{1}" inside a value stays as it is. Throws if a value is
// missing. Right-to-left values are isolated, so that the surrounding words keep their order.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
    return FormatValues(pattern, {FormatValue(values)...});
}

std::int64_t RoundHalfToEven(double value);

}  // namespace engine
