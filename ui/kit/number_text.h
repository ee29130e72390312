#pragma once

#include <cstdint>
#include <string>

namespace braxel {

std::string ToItemNumString(std::int64_t num);  // "9,999", "12.3k", "1.5m", never rounded up
std::string ToKNumString(std::int64_t num);     // "999", "1k"

}  // namespace braxel
