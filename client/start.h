#pragma once

#include <filesystem>
#include <string>

namespace braxel {

// Connects the layers: each sets the callbacks of those below. Load the scene "Boot" afterwards to start the
// game. Throws if a configuration file is invalid.
void StartClient(const std::filesystem::path& deployment, const std::string& profile = {});

}  // namespace braxel
