#pragma once

#include <string_view>

namespace braxel {

// How long a spoken text stays once all of it can be seen, before the program goes on by itself: enough for
// a child who reads slowly.
float ReadingSeconds(std::string_view text);

}  // namespace braxel
