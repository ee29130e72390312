#pragma once

#include <string>
#include <string_view>

namespace server {

// For chats and mottos: no text fills the screen by its line breaks alone.
inline constexpr int kMostLines = 7;

// What players write as others see it: without outer blanks and whatever is not to be seen, on so many lines
// at most and none of them empty.
std::string CleanText(std::string_view text, int mostLines = 1);
// Names are told apart by what is seen of them: joiners go as well, and all blanks are alike.
std::string CleanName(std::string_view text);
// The length as clients count it, in UTF-16 units.
int TextLength(std::string_view text);

}  // namespace server
