#pragma once

#include <filesystem>
#include <string>

namespace braxel {

// Connects the layers: each sets the callbacks of those below. Then the scene "Boot" starts the game. Throws
// for a faulty file.
void StartClient(const std::filesystem::path& deployment, const std::string& profile = {});

}  // namespace braxel
