#pragma once

#include <string>
#include <string_view>

namespace server {

// What players write as others see it: on one line, without outer blanks and whatever is not to be seen.
std::string CleanText(std::string_view text);
// The length as clients count it, in UTF-16 units.
int TextLength(std::string_view text);

}  // namespace server
