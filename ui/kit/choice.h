#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>

namespace braxel {

// For the FromText of an enumeration: its authored words, in the order of its values.
template <class E>
void ReadChoice(std::string_view text, std::initializer_list<std::string_view> words, E& value) {
    int place = 0;
    for (const std::string_view word : words) {
        if (word == text) {
            value = static_cast<E>(place);
            return;
        }
        ++place;
    }
    throw std::invalid_argument("no such choice: \"" + std::string(text) + '"');
}

}  // namespace braxel
