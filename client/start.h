#pragma once

#include <filesystem>
#include <string>

namespace braxel {

// Joins the floors of the house. Then the scene "Boot" begins the game. Throws for a faulty file.
void StartClient(const std::filesystem::path& deployment, const std::string& profile = {});

}  // namespace braxel
