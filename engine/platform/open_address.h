#pragma once

#include <string>

namespace engine {

// Opens a URL in the program that handles it, without waiting. Only supports http, https and mailto. Returns
// whether it tried to open the URL.
bool OpenAddress(const std::string& address);

}  // namespace engine
