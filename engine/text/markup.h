#pragma once

#include <string>
#include <string_view>

namespace engine {

// Makes text appear as written inside a rich text, whatever tags it seems to hold.
std::string EscapeMarkup(std::string_view text);

}  // namespace engine
