#pragma once

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// Parsers for authored values, one overload per type. Those for assets and curves are declared beside their
// classes. They throw an error that contains the invalid text.
void FromText(std::string_view text, bool& value);
void FromText(std::string_view text, int& value);
void FromText(std::string_view text, float& value);
void FromText(std::string_view text, std::string& value);
void FromText(std::string_view text, Vec2& value);   // "x y"
void FromText(std::string_view text, Vec3& value);   // "x y z"
void FromText(std::string_view text, Color& value);  // "#RRGGBB", "#RRGGBBAA" or a colour of the theme
void FromText(std::string_view text,
              Padding& value);  // "all", "horizontal vertical" or "left top right bottom"
// Parses an enumeration from its authored names, listed in the order of its values.
template <class E>
void ReadChoice(std::string_view text, std::initializer_list<std::string_view> words, E& value) {
    const auto word = std::find(words.begin(), words.end(), text);
    if (word == words.end()) throw std::invalid_argument("no such choice: \"" + std::string(text) + '"');
    value = static_cast<E>(word - words.begin());
}

// Look up names in place of plain numbers and colours. The theme sets both functions, which throw for an
// unknown name.
inline float (*numberByName)(std::string_view name) = nullptr;
inline Color (*colorByName)(std::string_view name) = nullptr;

// The values of a list are separated by blanks: "0.8 1 1.2".
template <class T>
void FromText(std::string_view text, std::vector<T>& values) {
    constexpr std::string_view blanks = " \t\r\n";
    for (;;) {
        text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
        if (text.empty()) return;
        const std::string_view word = text.substr(0, text.find_first_of(blanks));
        FromText(word, values.emplace_back());
        text.remove_prefix(word.size());
    }
}

// The template's data for the component or record that is being constructed.
class Authored {
public:
    // Returns the data for the current construction; empty if code adds a component directly.
    static const Authored& Current();

    virtual ~Authored() = default;
    virtual std::optional<std::string_view> Attribute(std::string_view name) const = 0;
    // Calls `make` for each child element of that name, which becomes the current one.
    virtual void EachChild(std::string_view element, const std::function<void()>& make) const = 0;

    template <class T>
    T Value(const char* name, T fallback) const {
        if (const auto text = Attribute(name)) {
            T value{};
            FromText(*text, value);
            return value;
        }
        return fallback;
    }
    std::string Value(const char* name, const char* fallback) const {
        return Value(name, std::string(fallback));
    }
};

}  // namespace engine
