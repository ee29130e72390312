#pragma once

#include <string>

namespace engine {

// In the program that handles it, without waiting. Only http, https and mailto; answers whether it was tried.
bool OpenAddress(const std::string& address);
void SetClipboard(const std::string& text);
std::string GetClipboard();

}  // namespace engine
