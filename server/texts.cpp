#include "server/texts.h"

#include <algorithm>

namespace server {

namespace {

// The bytes of the character in front when it is not to be seen: control characters, line separators, and
// marks that turn the direction of whatever follows, beyond the text's own end.
std::size_t HiddenLength(std::string_view text) {
    const auto byte = [&](std::size_t i) {
        return i < text.size() ? static_cast<unsigned char>(text[i]) : 0xff;
    };
    if (byte(0) < 0x20 || byte(0) == 0x7f) return 1;
    if (byte(0) == 0xc2 && byte(1) < 0xa0) return 2;                                         // U+0080 to 009F
    if (byte(0) == 0xe2 && byte(1) == 0x80 && byte(2) >= 0xa8 && byte(2) <= 0xae) return 3;  // 2028 to 202E
    if (byte(0) == 0xe2 && byte(1) == 0x81 && byte(2) >= 0xa6 && byte(2) <= 0xa9) return 3;  // 2066 to 2069
    return 0;
}

}  // namespace

std::string CleanText(std::string_view text) {
    std::string clean;
    while (!text.empty()) {
        const std::size_t hidden = HiddenLength(text);
        if (text[0] == '\n' || text[0] == '\t') {
            clean += ' ';
        } else if (hidden == 0) {
            clean += text[0];
        }
        text.remove_prefix(std::max<std::size_t>(hidden, 1));
    }
    const auto first = clean.find_first_not_of(' ');
    if (first == std::string::npos) return {};
    return clean.substr(first, clean.find_last_not_of(' ') - first + 1);
}

int TextLength(std::string_view text) {
    int units = 0;
    for (const char one : text) {
        const auto byte = static_cast<unsigned char>(one);
        // Each character counts at its first byte; those of four bytes are two units.
        units += (byte & 0xc0) != 0x80;
        units += byte >= 0xf0;
    }
    return units;
}

}  // namespace server
