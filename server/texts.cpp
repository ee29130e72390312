#include "server/texts.h"

namespace server {

namespace {

constexpr bool IsControl(unsigned char byte) {
    return byte < 0x20 || byte == 0x7f;
}

}  // namespace

std::string CleanText(std::string_view text) {
    std::string clean;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        // U+0080 to U+009F are control characters of two bytes.
        if (byte == 0xc2 && i + 1 < text.size() && static_cast<unsigned char>(text[i + 1]) < 0xa0) {
            ++i;
        } else if (byte == '\n' || byte == '\t') {
            clean += ' ';
        } else if (!IsControl(byte)) {
            clean += text[i];
        }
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
