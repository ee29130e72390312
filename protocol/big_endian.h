#pragma once

#include <cstdint>
#include <string>

namespace protodata {

// Each frame begins with a few numbers in this form.
inline void AppendNumber(std::string& frame, std::int32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8)
        frame += static_cast<char>(static_cast<std::uint32_t>(number) >> shift);
}

inline std::int32_t ReadNumber(const char* bytes) {
    std::uint32_t number = 0;
    for (int i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[i]);
    return static_cast<std::int32_t>(number);
}

}  // namespace protodata
