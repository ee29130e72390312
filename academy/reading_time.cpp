#include "academy/reading_time.h"

#include <iterator>
#include <sstream>
#include <string>

namespace braxel {

float ReadingSeconds(std::string_view text) {
    constexpr float kToLook = 1, kForEachWord = 0.35f;
    std::istringstream words{std::string(text)};
    const auto count = std::distance(std::istream_iterator<std::string>(words), {});
    return kToLook + kForEachWord * static_cast<float>(count);
}

}  // namespace braxel
