#pragma once

#include <string>
#include <string_view>

namespace engine {

// In the program that handles it, without waiting. Only http, https and mailto; answers whether it was tried.
bool OpenAddress(const std::string& address);
void SetClipboard(const std::string& text);
std::string GetClipboard();

// For the value of an address's field: a blank becomes %20, a line end %0D%0A.
std::string UrlEscape(std::string_view text);

}  // namespace engine
