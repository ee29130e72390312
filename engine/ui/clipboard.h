#pragma once

#include <string>

namespace engine {

void SetClipboard(const std::string& text);
std::string GetClipboard();

}  // namespace engine
